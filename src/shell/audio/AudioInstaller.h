#pragma once

#include "core/installers/Installers.h"

namespace shell {

/// What lets the program be heard, in the menus as in matches. The host binds core::IConfigReader, the core::Scheduler
/// and the platform::Host.
class AudioInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace shell
