#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// The way from the menu into matches that servers play.
class OnlineInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
