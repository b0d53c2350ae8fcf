#pragma once

#include "core/installers/Installers.h"

namespace match {

/// Binds what all matches of the program share: the game's records and its clock. The host must bind the config reader
/// (core::IConfigReader), the time (core::HostClock), the core::Scheduler, the frame driver (physics::IUpdateProvider)
/// and the players' loadouts (inventory::IPlayerLoadoutInfoBuilder).
class RawContainerProjectInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace match
