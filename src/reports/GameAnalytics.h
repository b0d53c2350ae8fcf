#pragma once

#include "reports/AnalyticsController.h"
#include "reports/FpsQuality.h"

namespace reports {

/// Reports the player's progress in the tutorial. Works even while another analytics event is open.
class IGameAnalytics {
public:
    virtual ~IGameAnalytics() = default;
    virtual void SendTutorialStep(const std::string& step, const FpsQuality& quality) = 0;
};

class GameAnalytics final : public core::Implements<IGameAnalytics> {
public:
    GameAnalytics(IAnalyticsProvider& provider, const core::HostClock& clock) : _events(provider, nullptr, clock) {}

    void SendTutorialStep(const std::string& step, const FpsQuality& quality) override {
        _events.Create("tutorial_battle")
            .SetParameter("battle_step", step)
            .SetParameter("fps_quality_step", quality.ToJson())
            .Flush(false);
    }

private:
    AnalyticsController _events;
};

} // namespace reports
