#include "physics/PhysEngine.h"

#include "core/logging/Logger.h"

namespace physics {

const core::Vector3 PhysEngine::Gravity(0, -9.8f, 0);

PhysEngine::PhysEngine(const IPhysSettings& settings, IUpdateProvider& updateProvider,
                       const core::ITimeStampProvider& clock, btIDebugDraw* debugDraw,
                       const core::IEngineEventBlocker* blocker)
    : _clock(clock), _blocker(blocker), _world(settings, debugDraw) {
    updateProvider.OnUpdate.Subscribe(_updates, [this](double) { Update(); });
    updateProvider.OnFixedUpdate.Subscribe(_updates, [this](double) { FixedUpdate(); });
}

template <class F>
void PhysEngine::Run(const char* name, F entry) {
    const std::lock_guard lock(_mutex);
    try {
        entry();
    } catch (const std::exception& error) {
        core::Logger::LogError("PhysEngine {0} Exception {1}", name, error.what());
        throw;
    }
}

void PhysEngine::FixedUpdate() {
    if (_blocker && _blocker->IsEngineEventsBlocked()) {
        // Don't step until the match is loaded. Even on an empty map, each step re-sorts Bullet's objects, so the
        // loading time would affect the order of contacts.
        return;
    }
    Run("FixedUpdate", [&] {
        const float step = FixedTimeStep();
        _onFixedUpdate(step);
        // With 0 sub-steps, Bullet takes exactly one step. If it accumulated time instead, rounding could delay the
        // step until the next frame, and the forces applied in this step would be lost.
        _world.StepSimulation(step, 0, step);
        _world.Callbacks().ApplyCollisions();
    });
}

void PhysEngine::Update() {
    Run("Update", [&] { _world.Update(); });
}

void PhysEngine::Dispose() {
    if (_isDisposed) {
        return;
    }
    Run("Dispose", [&] {
        _isDisposed = true;
        _updates.End();
        OnPreDispose();
        _world.Dispose();
    });
}

} // namespace physics
