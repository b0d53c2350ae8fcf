#pragma once

#include "core/installers/Installers.h"

namespace shell {

/// Binds sounds and music, for both menus and matches. Requires core::IConfigReader, core::Scheduler, platform::Host
/// and storage::IDataService.
class AudioInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace shell
