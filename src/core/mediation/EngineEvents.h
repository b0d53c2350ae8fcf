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

/// Says whether updates rest, as during a scene switch.
class IEngineEventBlocker {
public:
    virtual ~IEngineEventBlocker() = default;
    virtual bool IsEngineEventsBlocked() const = 0;
    /// Hears of an error that has ended a pass of updates, before the host does.
    virtual void OnEngineEventsFailed(const std::exception&) {}
};

/// The physics engine, as far as updates need it.
class IFixedStepSource {
public:
    virtual ~IFixedStepSource() = default;
    /// Called once per physics step, with its length in seconds, before the world moves.
    virtual Event<float>& OnFixedUpdate() = 0;
};

/// What the host calls: once per frame, and when the program is hidden, seen again, or ends.
class IEngineEventMediator {
public:
    virtual ~IEngineEventMediator() = default;
    /// Called with the frame's length. How much of it was the game's time, the clock knows.
    virtual void Update(float deltaTime) = 0;
    /// Called after all updates of the frame.
    virtual void LateUpdate() = 0;
    virtual void OnApplicationPause(bool isPaused) = 0;
    virtual void OnApplicationQuit() = 0;
};

/// Calls everything of its container that is updated, in binding order. Blocked updates reach nobody; pause and quit
/// are never blocked. An error thrown by one ends the pass and reaches the host.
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

    /// Forgets all but the parents' "always" objects.
    void Dispose() override;

private:
    void FixedUpdate(float deltaTime);
    /// Passes updates on, unless they are blocked.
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
    double _pauseStartTime; // or when it was made, while the program was hidden already
    Lifetime _fixedUpdates;
};

} // namespace core
