#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "core/runtime/Scheduler.h"

#include <functional>

namespace core {

/// Runs delayed calls and routines, which end together with this manager. For work that must end earlier, use the
/// Scheduler with a Lifetime.
class IRoutineManager {
public:
    virtual ~IRoutineManager() = default;
    virtual RoutineId StartRoutine(Routine routine) = 0;
    virtual void StopRoutine(RoutineId routine) = 0;
    /// Stops all routines and delayed calls.
    virtual void StopAllRoutines() = 0;
    /// Calls back after `seconds`, but never in the current frame.
    virtual void StartAfterTimeout(float seconds, std::function<void()> callback) = 0;
    virtual void StartOnNextFrame(std::function<void()> callback) = 0;
};

/// Routines that may run for as long as the program does.
class IRoutineProjectManager : public Implements<IRoutineManager> {};
/// Routines that end with the current scene.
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
