#pragma once

#include "core/installers/Installers.h"

namespace match {

/// What all matches of the program share: the game's records and its clock. The host binds the
/// records' reader (core::IConfigReader), the time (core::HostClock), the core::Scheduler, the frame driver
/// (physics::IUpdateProvider), and what players bring (inventory::IPlayerLoadoutInfoBuilder).
class RawContainerProjectInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace match
