#pragma once

#include "core/installers/Installers.h"

namespace inventory {

/// Binds the ability components of every player. Must be installed together with the installers for the other player
/// components.
class RawAbilityComponentsInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

/// Binds the logic of abilities. Must be installed after damage and buffs, so that an ability no longer acts in the
/// frame in which its player dies, and its changes to the character take effect in the next frame.
class RawAbilitiesInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace inventory
