#pragma once

#include "core/mediation/EngineEvents.h"
#include "platform/scene/SceneTree.h"

namespace core {

/// Forwards the engine's callbacks to a mediator.
class EngineEventMediatorView final : public platform::Component {
public:
    explicit EngineEventMediatorView(IEngineEventMediator& mediator) : _mediator(mediator) {}

    void OnUpdate(float deltaSeconds) override { _mediator.Update(deltaSeconds); }
    void OnLateUpdate(float) override { _mediator.LateUpdate(); }
    void OnApplicationPause(bool isPaused) override { _mediator.OnApplicationPause(isPaused); }
    void OnApplicationQuit() override { _mediator.OnApplicationQuit(); }

private:
    IEngineEventMediator& _mediator;
};

/// The scene object that forwards engine callbacks to a container's mediator. It is destroyed with the scene or with
/// the container, whichever ends first.
class EngineEventMediatorObject final : public Implements<IDisposable> {
public:
    EngineEventMediatorObject(IEngineEventMediator& mediator, platform::SceneTree& tree)
        : _object(tree.Add("EngineEventMediator")) {
        _object->Add<EngineEventMediatorView>(mediator);
    }

    void Dispose() override {
        if (_object) {
            _object->Destroy();
        }
    }

private:
    platform::Handle<platform::SceneObject> _object;
};

} // namespace core
