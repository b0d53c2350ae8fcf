#pragma once

#include "core/engine/EngineEventMediatorView.h"
#include "core/engine/SceneEvents.h"
#include "core/installers/Installers.h"

namespace core {

/// Connects a scene's mediators (see MediatorsInstaller) to the engine's frame and scene events.
class EngineMediatorsInstaller final : public PlainInstaller {
public:
    void InstallBindings() override {
        Container().Bind<EngineEventMediatorObject>().Eager();
        Container().Bind<EngineSceneEventMediator>().Eager();
    }
};

} // namespace core
