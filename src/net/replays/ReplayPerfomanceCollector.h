#pragma once

#include "core/mediation/Updatables.h"
#include "core/time/HostClock.h"
#include "net/replays/GameReplayer.h"

namespace net {

/// Frames per second in all replays since the game started or restarted, each measured over at least a second.
struct ReplayFrameRates {
    std::vector<int32_t> FPS;
};

/// Measures the frame rate of replays, to compare machines and versions. The getters need at least one sample.
class ReplayPerfomanceCollector final : public core::Implements<core::IUpdatable> {
public:
    ReplayPerfomanceCollector(const IGameReplayer& replayer, const core::HostClock& clock, ReplayFrameRates& rates)
        : _replayer(replayer), _clock(clock), _samples(rates.FPS) {}

    bool HasSamples() const { return !_samples.empty(); }
    float GetAverage() const;
    float GetMin() const;
    float GetMax() const;
    float StdError() const;
    int32_t GetPercentile(float share);

    void Update(float deltaTime) override;

private:
    const IGameReplayer& _replayer;
    const core::HostClock& _clock;
    std::vector<int32_t>& _samples;
    bool _isCollecting = false;
    float _seconds = 0; // since the last sample
    uint64_t _lastFrame = 0;
};

} // namespace net
