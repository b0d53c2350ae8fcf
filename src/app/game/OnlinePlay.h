#pragma once

#include "core/installers/Installers.h"

namespace app {

/// In the project: what outlives the scenes between which online matches lead.
class OnlinePlayInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace app
