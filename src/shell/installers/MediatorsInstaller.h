#pragma once

#include "core/installers/Installers.h"

namespace shell {

/// Connects a scene's services to the engine's frame and scene events. Also installs core::MediatorsInstaller if the
/// container doesn't have it yet; containers made by the match logic already do.
class MediatorsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace shell
