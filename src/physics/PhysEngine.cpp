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
        // Steps of an empty map count, too: Bullet sorts its things anew in each, and meets contacts in that order.
        return;
    }
    Run("FixedUpdate", [&] {
        const float step = FixedTimeStep();
        _onFixedUpdate(step);
        // Without sub-steps Bullet takes exactly one. Were it to add up times, a rounding could put that off until the
        // next frame, when it has forgotten the forces of this step.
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
