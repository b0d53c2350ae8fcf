#include "core/mediation/EngineEvents.h"

#include <vector>

namespace core {

/// Calls `call` for each object. Stops if one of the calls empties the list.
template <class T, class Call>
static void Each(const List<T>& list, Call call) {
    for (size_t i = 0; i < list.Count(); ++i) {
        call(list[i]);
    }
}

template <class T>
static List<T> Without(const List<T>& list, const List<T>& removed) {
    std::vector<T*> rest;
    for (T& item : list) {
        rest.push_back(&item);
    }
    for (T& item : removed) {
        std::erase(rest, &item);
    }
    return List<T>(rest);
}

EngineEventMediator::EngineEventMediator(
    const List<IUpdatable>& updatables, const List<IAlwaysUpdatable>& alwaysUpdatables,
    const List<IEarlyUpdatable>& earlyUpdatables, const List<ILateUpdatable>& lateUpdatables,
    const List<IFixedUpdatable>& fixedUpdatables, const List<IApplicationPauseListener>& applicationPauses,
    const List<IAlwaysApplicationPauseListener>& alwaysApplicationPauses,
    const List<IApplicationQuitListener>& applicationQuits, const LocalList<IAlwaysUpdatable>& ownAlwaysUpdatables,
    const LocalList<IAlwaysApplicationPauseListener>& ownAlwaysApplicationPauses, const HostClock& clock,
    IEngineEventBlocker* blocker, IFixedStepSource* physics, UpdateTimes* times)
    : _updatables(updatables),
      _alwaysUpdatables(alwaysUpdatables),
      _earlyUpdatables(earlyUpdatables),
      _lateUpdatables(lateUpdatables),
      _fixedUpdatables(fixedUpdatables),
      _applicationPauses(applicationPauses),
      _alwaysApplicationPauses(alwaysApplicationPauses),
      _applicationQuits(applicationQuits),
      _ownAlwaysUpdatables(ownAlwaysUpdatables),
      _ownAlwaysApplicationPauses(ownAlwaysApplicationPauses),
      _clock(clock),
      _blocker(blocker),
      _times(times),
      _pauseStartTime(clock.RealSeconds()) {
    if (physics) {
        physics->OnFixedUpdate().Subscribe(_fixedUpdates, Method<&EngineEventMediator::FixedUpdate>(this));
    }
}

template <class F>
void EngineEventMediator::Pass(F updates) {
    if (!_blocker) {
        return updates();
    }
    if (_blocker->IsEngineEventsBlocked()) {
        return;
    }
    try {
        updates();
    } catch (const std::exception& error) {
        _blocker->OnEngineEventsFailed(error);
        throw;
    }
}

template <class T, class Call>
void EngineEventMediator::UpdateEach(const List<T>& list, Call call) {
    if (!_times) {
        return Each(list, call);
    }
    Each(list, [&](T& item) { _times->Measure(item, call); });
}

void EngineEventMediator::Update(float deltaTime) {
    Pass([&] {
        if (!_clock.IsFramePaused()) {
            // 0 in the first frame of a match, so that the loading time doesn't count.
            const float passed = _clock.DeltaTime();
            UpdateEach(_earlyUpdatables, [=](IEarlyUpdatable& item) { item.EarlyUpdate(passed); });
            UpdateEach(_updatables, [=](IUpdatable& item) { item.Update(passed); });
        }
        UpdateEach(_alwaysUpdatables, [&](IAlwaysUpdatable& item) { item.Update(deltaTime); });
    });
}

void EngineEventMediator::LateUpdate() {
    if (!_clock.IsFramePaused()) {
        Pass([&] { UpdateEach(_lateUpdatables, [&](ILateUpdatable& item) { item.LateUpdate(_clock.DeltaTime()); }); });
    }
}

void EngineEventMediator::FixedUpdate(float deltaTime) {
    Pass([&] { UpdateEach(_fixedUpdatables, [&](IFixedUpdatable& item) { item.FixedUpdate(deltaTime); }); });
}

void EngineEventMediator::OnApplicationPause(bool isPaused) {
    const double now = _clock.RealSeconds();
    if (isPaused) {
        _pauseStartTime = now;
    }
    const float pauseSeconds = isPaused ? 0 : static_cast<float>(now - _pauseStartTime);
    Each(_applicationPauses,
         [&](IApplicationPauseListener& listener) { listener.OnApplicationPause(isPaused, pauseSeconds); });
    Each(_alwaysApplicationPauses,
         [&](IAlwaysApplicationPauseListener& listener) { listener.OnApplicationPause(isPaused, pauseSeconds); });
}

void EngineEventMediator::OnApplicationQuit() {
    Each(_applicationQuits, [](IApplicationQuitListener& listener) { listener.OnApplicationQuit(); });
}

void EngineEventMediator::Dispose() {
    _fixedUpdates.End();
    _updatables = {};
    _earlyUpdatables = {};
    _lateUpdatables = {};
    _fixedUpdatables = {};
    _applicationPauses = {};
    _applicationQuits = {};
    _alwaysUpdatables = Without(_alwaysUpdatables, _ownAlwaysUpdatables);
    _alwaysApplicationPauses = Without(_alwaysApplicationPauses, _ownAlwaysApplicationPauses);
}

} // namespace core
