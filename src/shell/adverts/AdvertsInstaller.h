#pragma once

#include "core/installers/Installers.h"

namespace shell {

/// Binds the promotional video and the documents loaded from the web. Needs ExternalTextureStorage::Settings.
class AdvertsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace shell
