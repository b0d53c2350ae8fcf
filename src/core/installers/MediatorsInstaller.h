#pragma once

#include "core/installers/Installers.h"
#include "core/mediation/DynamicEvents.h"
#include "core/mediation/EngineEvents.h"
#include "core/mediation/InitializeMediator.h"
#include "core/runtime/RoutineManagers.h"

namespace core {

/// Binds the classes that initialise and update a scene's objects. Every scene's container needs its own.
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
