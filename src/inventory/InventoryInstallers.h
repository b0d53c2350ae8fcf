#pragma once

#include "core/installers/Installers.h"

namespace inventory {

/// Binds the tables of all items, which are the same for every match.
class RawItemsDatabaseInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

/// Binds the services for players' inventories.
class RawInventoryInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

/// Binds the services for loot on the map.
class RawLootInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace inventory
