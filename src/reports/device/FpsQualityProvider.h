#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Updatables.h"
#include "platform/host/Host.h"
#include "reports/FpsQuality.h"
#include "shell/connection/MatchPause.h"

namespace reports {

/// Measures the frame rate of a match. Ignores frames while the game is paused or hidden.
class FpsQualityProvider final
    : public core::Implements<reports::IFpsQualityProvider, reports::IFpsQualitySessionListener, core::IUpdatable> {
public:
    FpsQualityProvider(platform::Host& host, const shell::MatchPause* pause) : _host(host), _pause(pause) {}

    void BeginSession() override;
    void EndSession() override { _isCounting = false; }
    void Update(float deltaTime) override;
    float AverageFps() const override;
    reports::FpsQuality Quality() const override;

private:
    platform::Host& _host;
    const shell::MatchPause* _pause; // null without a menu
    bool _isCounting = false;
    double _sum = 0; // sum of the frame rates of all frames
    reports::FpsQuality _frames;
};

} // namespace reports
