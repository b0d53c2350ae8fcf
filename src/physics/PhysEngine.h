#pragma once

#include "core/container/Implements.h"
#include "core/mediation/EngineEvents.h"
#include "core/time/TimestampProvider.h"
#include "physics/IUpdateProvider.h"
#include "physics/PhysWorld.h"

#include <mutex>

namespace physics {

/// Runs the physics world of one dependency container. Each fixed step first lets the game act, then moves the objects,
/// then reports contacts. Each frame updates the transforms.
class PhysEngine final : public core::Implements<core::IFixedStepSource, core::IDisposable> {
public:
    /// The gravity for predicting trajectories. The world's own gravity comes from its settings.
    static const core::Vector3 Gravity;

    PhysEngine(const IPhysSettings& settings, IUpdateProvider& updateProvider, const core::ITimeStampProvider& clock,
               btIDebugDraw* debugDraw, const core::IEngineEventBlocker* blocker);

    PhysWorldBullet& World() { return _world; }
    float FixedTimeStep() const { return _clock.FixedTimeStep(); }
    core::Event<float>& OnFixedUpdate() override { return _onFixedUpdate; }
    core::Event<> OnPreDispose;

    void Dispose() override;

private:
    void FixedUpdate(double seconds);
    void Update(double seconds);

    /// Calls one of the engine's entry points under the lock. Logs and rethrows exceptions.
    template <class F>
    void Run(const char* name, F entry);

    const core::ITimeStampProvider& _clock;
    const core::IEngineEventBlocker* _blocker;
    PhysWorldBullet _world;
    core::Event<float> _onFixedUpdate;
    core::Lifetime _updates;
    double _stepTime = 0; // time of the last step, in seconds
    std::recursive_mutex _mutex;
    bool _isDisposed = false;
};

} // namespace physics
