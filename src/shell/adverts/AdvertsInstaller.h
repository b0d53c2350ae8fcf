#pragma once

#include "core/installers/Installers.h"

namespace shell {

/// The films that one can pay with, and the web's documents that say where they lead. Needs the
/// ExternalTextureStorage::Settings.
class AdvertsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace shell
