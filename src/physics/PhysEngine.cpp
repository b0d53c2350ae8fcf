#include "physics/PhysEngine.h"

#include "core/logging/Logger.h"

#include <algorithm>

namespace physics {

const core::Vector3 PhysEngine::Gravity(0, -9.8f, 0);

PhysEngine::PhysEngine(const IPhysSettings& settings, IUpdateProvider& updateProvider,
                       const core::ITimeStampProvider& clock, btIDebugDraw* debugDraw,
                       const core::IEngineEventBlocker* blocker)
    : _clock(clock), _blocker(blocker), _world(settings, debugDraw) {
    updateProvider.OnUpdate.Subscribe(_updates, [this](double seconds) { Update(seconds); });
    updateProvider.OnFixedUpdate.Subscribe(_updates, [this](double seconds) { FixedUpdate(seconds); });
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

void PhysEngine::FixedUpdate(double seconds) {
    if (_blocker && _blocker->IsEngineEventsBlocked()) {
        // Don't step until the match is loaded. Even on an empty map, each step re-sorts Bullet's objects, so the
        // loading time would affect the order of contacts.
        return;
    }
    Run("FixedUpdate", [&] {
        _stepTime = seconds;
        const float step = FixedTimeStep();
        _onFixedUpdate(step);
        // With 0 sub-steps, Bullet takes exactly one step. If it accumulated time instead, rounding could delay the
        // step until the next frame, and the forces applied in this step would be lost.
        _world.StepSimulation(step, 0, step);
        _world.Callbacks().ApplyCollisions();
    });
}

void PhysEngine::Update(double seconds) {
    const double fraction = std::clamp((seconds - _stepTime) / FixedTimeStep(), 0.0, 1.0);
    Run("Update", [&] { _world.Update(static_cast<float>(fraction)); });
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
