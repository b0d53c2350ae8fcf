#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "core/runtime/Scheduler.h"

#include <functional>

namespace core {

/// Delayed work that ends with its manager. What must end earlier is given to the Scheduler, with a Lifetime.
class IRoutineManager {
public:
    virtual ~IRoutineManager() = default;
    virtual RoutineId StartRoutine(Routine routine) = 0;
    virtual void StopRoutine(RoutineId routine) = 0;
    /// Also the delayed calls.
    virtual void StopAllRoutines() = 0;
    /// Game seconds; never in this frame.
    virtual void StartAfterTimeout(float seconds, std::function<void()> callback) = 0;
    virtual void StartOnNextFrame(std::function<void()> callback) = 0;
};

/// The routines that live as long as the program.
class IRoutineProjectManager : public Implements<IRoutineManager> {};
/// The routines that live as long as the current scene.
class IRoutineSceneManager : public Implements<IRoutineManager> {};

template <class IManager>
class ARoutineManager final : public Implements<IManager, IDisposable> {
public:
    explicit ARoutineManager(Scheduler& scheduler) : _scheduler(scheduler) {}

    RoutineId StartRoutine(Routine routine) override { return _scheduler.Start(_lifetime, std::move(routine)); }
    void StopRoutine(RoutineId routine) override { _scheduler.Stop(routine); }
    void StopAllRoutines() override { _lifetime.End(); }
    void StartAfterTimeout(float seconds, std::function<void()> callback) override {
        _scheduler.After(_lifetime, seconds, std::move(callback));
    }
    void StartOnNextFrame(std::function<void()> callback) override {
        _scheduler.NextFrame(_lifetime, std::move(callback));
    }
    void Dispose() override { StopAllRoutines(); }

private:
    Scheduler& _scheduler;
    Lifetime _lifetime;
};

using RoutineProjectManager = ARoutineManager<IRoutineProjectManager>;
using RoutineSceneManager = ARoutineManager<IRoutineSceneManager>;

} // namespace core
