#pragma once

#include "core/installers/Installers.h"

namespace shell {

/// Binds sounds and music, for both menus and matches. The host must bind core::IConfigReader, the core::Scheduler and
/// platform::Host.
class AudioInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace shell
