/*
 * Keeps what is needed to tell a standstill from a pause: the last time seen and a number of
 * frames to leave out after a pause event.
 */
#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Updatables.h"
#include "core/modes/GameModeEvents.h"
#include "core/time/HostClock.h"
#include "storage/Analytics.h"

#include <optional>

namespace shell {

/// Reports when the game stood still for seconds, and nobody had paused it.
class LagsReporter final : public core::Implements<core::IUpdatable, core::IApplicationPauseListener> {
public:
    LagsReporter(storage::IAnalytics& analytics, const core::IGameModeSwitcher& place, const core::HostClock& clock)
        : _analytics(analytics), _place(place), _clock(clock) {}

    void Update(float deltaTime) override;
    // Ignores both arguments, so pausing and resuming alike set the count back to 3 instead of
    // adding to it.
    void OnApplicationPause(bool, float) override { _framesToSkip = 3; }

private:
    storage::IAnalytics& _analytics;
    const core::IGameModeSwitcher& _place;
    const core::HostClock& _clock;
    // Empty at first, when there is no earlier time to compare with.
    std::optional<double> _lastTime; // seconds
    int _framesToSkip = 0;
};

} // namespace shell
