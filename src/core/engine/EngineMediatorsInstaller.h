#pragma once

#include "core/engine/EngineEventMediatorView.h"
#include "core/engine/SceneEvents.h"
#include "core/installers/MediatorsInstaller.h"
#include "core/runtime/RoutineManagers.h"

namespace core {

/// The mediators of a scene that the engine shows, joined to its frames and scenes.
class EngineMediatorsInstaller final : public PlainInstaller {
public:
    void InstallBindings() override {
        Container().Bind<RoutineSceneManager>().AtOnce();
        RawInstaller::Install<MediatorsInstaller>(Container());
        Container().Bind<EngineEventMediatorObject>().AtOnce();
        Container().Bind<EngineSceneEventMediator>().AtOnce();
    }
};

} // namespace core
