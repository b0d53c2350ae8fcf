#pragma once

#include "core/installers/Installers.h"
#include "core/mediation/DynamicEvents.h"
#include "core/mediation/EngineEvents.h"
#include "core/mediation/InitializeMediator.h"
#include "core/runtime/RoutineManagers.h"

namespace core {

/// What starts and updates the objects of a scene. Each scene's container has its own.
class MediatorsInstaller final : public PlainInstaller {
public:
    void InstallBindings() override {
        Container().Bind<RoutineSceneManager>();
        Container().Bind<EngineEventDynamicMediator>().Eager();
        Container().Bind<EngineEventMediator>().Eager();
        Container().Bind<InitializeMediator>().Eager();
    }
};

} // namespace core
