#pragma once

#include "core/installers/Installers.h"

namespace shell {

/// Joins a scene's services to the engine's frames and scenes, and lets them hear that the scene is loaded. What the
/// match logic brings to its containers by itself (core::MediatorsInstaller) is added where it is missing.
class MediatorsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace shell
