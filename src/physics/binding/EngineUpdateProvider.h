#pragma once

#include "core/container/Implements.h"
#include "core/time/HostClock.h"
#include "physics/IUpdateProvider.h"
#include "platform/scene/SceneTree.h"

namespace physics {

/// The frame driver of the running game: forwards the engine's frames to all physics engines. Survives scene changes.
/// Must be created before any EngineEventMediatorObject, so that physics runs first in each frame.
class EngineUpdateProvider final : public core::Extends<platform::Component, IUpdateProvider> {
public:
    static constexpr const char* ObjectName = "UpdateProvider";

    explicit EngineUpdateProvider(const core::HostClock& clock) : _clock(clock) {}

    void OnCreated() override { Object().Tree().KeepAcrossScenes(Object()); }
    void OnUpdate(float) override { IUpdateProvider::OnUpdate(_clock.GameSeconds()); }
    void OnFixedUpdate(float) override { IUpdateProvider::OnFixedUpdate(_clock.GameSeconds()); }

private:
    const core::HostClock& _clock;
};

} // namespace physics
