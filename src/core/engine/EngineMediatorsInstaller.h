#pragma once

#include "core/engine/EngineEventMediatorView.h"
#include "core/engine/SceneEvents.h"
#include "core/installers/Installers.h"

namespace core {

/// Joins a scene's mediators (see MediatorsInstaller) to the frames and scenes of the engine that shows it.
class EngineMediatorsInstaller final : public PlainInstaller {
public:
    void InstallBindings() override {
        Container().Bind<EngineEventMediatorObject>().Eager();
        Container().Bind<EngineSceneEventMediator>().Eager();
    }
};

} // namespace core
