#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// What leads through the training ground: barriers, waypoints, signs, and the arrow at the screen's edge.
class GuidanceInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
