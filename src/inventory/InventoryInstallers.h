#pragma once

#include "core/installers/Installers.h"

namespace inventory {

/// The tables of all items, the same for every match.
class RawItemsDatabaseInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

/// What the players of a match carry, and how it reaches them.
class RawInventoryInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

/// What lies on the map of a match, and who takes it.
class RawLootInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace inventory
