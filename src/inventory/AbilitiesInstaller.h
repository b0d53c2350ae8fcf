#pragma once

#include "core/installers/Installers.h"

namespace inventory {

/// What every player has for its abilities. It goes among the fillers.
class RawAbilityComponentsInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

/// What abilities do. Goes after damage and buffs, so that a use ends with the death of its player, and what it changes
/// counts from the next frame on.
class RawAbilitiesInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace inventory
