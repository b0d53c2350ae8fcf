#pragma once

#include "core/installers/Installers.h"

namespace bots {

/// The designers' tables of bots, for the matches below the container.
class RawBotsDataInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

/// What leads the bots of a match.
class RawBotsInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

/// A mind for the device's own player, for a match that is told, where nobody is at the device. It goes after the
/// installer above.
class RawLocalAutopilotInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace bots
