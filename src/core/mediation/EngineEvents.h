#pragma once

#include "core/container/Implements.h"
#include "core/container/List.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "core/mediation/UpdateTimes.h"
#include "core/runtime/Event.h"
#include "core/time/HostClock.h"

#include <exception>

namespace core {

/// Can suspend updates, e.g. during a scene switch.
class IEngineEventBlocker {
public:
    virtual ~IEngineEventBlocker() = default;
    virtual bool IsEngineEventsBlocked() const = 0;
    /// Called when an error has aborted an update pass, before the error reaches the host.
    virtual void OnEngineEventsFailed(const std::exception&) {}
};

/// Triggers the fixed updates. Implemented by the physics engine.
class IFixedStepSource {
public:
    virtual ~IFixedStepSource() = default;
    /// Raised once per physics step, before objects move, with the step's length in seconds.
    virtual Event<float>& OnFixedUpdate() = 0;
};

/// The host's entry point: called once per frame, and when the program is hidden, shown again or closed.
class IEngineEventMediator {
public:
    virtual ~IEngineEventMediator() = default;
    /// Takes the real length of the frame. Game time, which may pause, comes from the clock.
    virtual void Update(float deltaTime) = 0;
    /// Called after all updates of the frame.
    virtual void LateUpdate() = 0;
    virtual void OnApplicationPause(bool isPaused) = 0;
    virtual void OnApplicationQuit() = 0;
};

/// Calls all updatable objects and event listeners in its container and the parent containers, in binding order.
/// Updates can be blocked; pause and quit events can't. An exception ends the pass and reaches the host.
class EngineEventMediator final : public Implements<IEngineEventMediator, IDisposable> {
public:
    EngineEventMediator(const List<IUpdatable>& updatables, const List<IAlwaysUpdatable>& alwaysUpdatables,
                        const List<IEarlyUpdatable>& earlyUpdatables, const List<ILateUpdatable>& lateUpdatables,
                        const List<IFixedUpdatable>& fixedUpdatables,
                        const List<IApplicationPauseListener>& applicationPauses,
                        const List<IAlwaysApplicationPauseListener>& alwaysApplicationPauses,
                        const List<IApplicationQuitListener>& applicationQuits,
                        const LocalList<IAlwaysUpdatable>& ownAlwaysUpdatables,
                        const LocalList<IAlwaysApplicationPauseListener>& ownAlwaysApplicationPauses,
                        const HostClock& clock, IEngineEventBlocker* blocker, IFixedStepSource* physics,
                        UpdateTimes* times);

    void Update(float deltaTime) override;
    void LateUpdate() override;
    void OnApplicationPause(bool isPaused) override;
    void OnApplicationQuit() override;

    /// Removes all listeners except the IAlwaysUpdatable and IAlwaysApplicationPauseListener objects of parent
    /// containers.
    void Dispose() override;

private:
    void FixedUpdate(float deltaTime);
    /// Runs the updates unless they are blocked.
    template <class F>
    void Pass(F updates);
    template <class T, class Call>
    void UpdateEach(const List<T>& list, Call call);

    List<IUpdatable> _updatables;
    List<IAlwaysUpdatable> _alwaysUpdatables;
    List<IEarlyUpdatable> _earlyUpdatables;
    List<ILateUpdatable> _lateUpdatables;
    List<IFixedUpdatable> _fixedUpdatables;
    List<IApplicationPauseListener> _applicationPauses;
    List<IAlwaysApplicationPauseListener> _alwaysApplicationPauses;
    List<IApplicationQuitListener> _applicationQuits;
    LocalList<IAlwaysUpdatable> _ownAlwaysUpdatables;
    LocalList<IAlwaysApplicationPauseListener> _ownAlwaysApplicationPauses;
    const HostClock& _clock;
    IEngineEventBlocker* _blocker;
    UpdateTimes* _times;
    double _pauseStartTime; // real seconds; initially the time of construction, in case the program is already hidden
    Lifetime _fixedUpdates;
};

} // namespace core
