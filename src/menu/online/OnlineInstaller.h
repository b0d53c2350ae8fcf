#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// Binds the search for online matches.
class OnlineInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
