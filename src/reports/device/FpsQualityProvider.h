#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Updatables.h"
#include "core/time/HostClock.h"
#include "reports/FpsQuality.h"
#include "shell/connection/MatchPause.h"

namespace reports {

/// Counts the frames in which a match is played and seen, and none of a pause.
class FpsQualityProvider final
    : public core::Implements<reports::IFpsQualityProvider, reports::IFpsQualitySessionListener, core::IUpdatable,
                              core::IApplicationPauseListener> {
public:
    FpsQualityProvider(const core::HostClock& clock, const shell::MatchPause* pause) : _clock(clock), _pause(pause) {}

    void BeginSession() override;
    void EndSession() override { _isCounting = false; }
    void Update(float deltaTime) override;
    void OnApplicationPause(bool isPaused, float) override { _isHidden = isPaused; }
    float AverageFps() const override;
    reports::FpsQuality Quality() const override;

private:
    const core::HostClock& _clock;
    const shell::MatchPause* _pause; // null without a menu
    bool _isCounting = false;
    bool _isHidden = false;
    double _sum = 0; // of the frames' rates
    reports::FpsQuality _frames;
};

} // namespace reports
