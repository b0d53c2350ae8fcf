#include "physics/PhysEngine.h"

#include "core/logging/Logger.h"

namespace physics {

const core::Vector3 PhysEngine::Gravity(0, -9.8f, 0);

PhysEngine::PhysEngine(const IPhysSettings& settings, IUpdateProvider& updateProvider,
                       const core::ITimeStampProvider& clock, btIDebugDraw* debugDraw)
    : _clock(clock), _world(settings, debugDraw), _lastInterpolationTime(clock.Time()) {
    updateProvider.OnUpdate.Subscribe(_updates, [this](double time) { Update(time); });
    updateProvider.OnFixedUpdate.Subscribe(_updates, [this](double time) { FixedUpdate(time); });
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

void PhysEngine::FixedUpdate(double time) {
    Run("FixedUpdate", [&] {
        const float step = FixedTimeStep();
        _onFixedUpdate(step);
        // The frames since the last fixed step fed a part; with the rest, Bullet takes exactly one internal step.
        _world.StepSimulation(step - _elapsedBetweenFixedFrames, 1, step);
        _lastInterpolationTime = time;
        _elapsedBetweenFixedFrames = 0;
        _world.Callbacks().ApplyCollisions();
    });
}

void PhysEngine::Update(double time) {
    Run("Update", [&] {
        const float step = FixedTimeStep();
        const auto elapsed = static_cast<float>(time - _lastInterpolationTime);
        if (elapsed > 0 && step > elapsed + _elapsedBetweenFixedFrames) {
            _elapsedBetweenFixedFrames += elapsed;
            _world.StepSimulation(elapsed, 1, step);
            _lastInterpolationTime = time;
        }
        _world.Update();
    });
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
