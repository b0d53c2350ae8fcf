#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Updatables.h"
#include "core/time/HostClock.h"
#include "game/modes/GameModeEvents.h"
#include "reports/Analytics.h"

#include <optional>

namespace reports {

/// Reports every freeze of more than two seconds, unless the game was paused.
class LagsReporter final : public core::Implements<core::IAlwaysUpdatable, core::IApplicationPauseListener> {
public:
    LagsReporter(reports::IAnalytics& analytics, const game::IGameModeSwitcher& switcher, const core::HostClock& clock)
        : _analytics(analytics), _switcher(switcher), _clock(clock) {}

    void Update(float deltaTime) override;
    void OnApplicationPause(bool, float) override { _framesToSkip = 3; }

private:
    reports::IAnalytics& _analytics;
    const game::IGameModeSwitcher& _switcher;
    const core::HostClock& _clock;
    std::optional<double> _lastTime; // real time of the last frame, in seconds
    int _framesToSkip = 0;
};

} // namespace reports
