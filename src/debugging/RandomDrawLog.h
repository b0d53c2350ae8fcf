#pragma once

#include "core/container/Implements.h"
#include "core/logging/Logger.h"
#include "core/mediation/Updatables.h"
#include "core/random/RandomProvider.h"
#include "core/time/TimestampProvider.h"

#include <array>

namespace debugging {

/// Whether to log the random draws of the current match and of later ones.
struct RandomDrawLogSettings {
    bool IsWanted = false;
};

/// Logs each random draw of a match, and the totals of every frame with new draws. The totals in the logs of a match
/// and its replay are equal until the two diverge. Draws by bot AI don't count, because a replay has no AI.
class RandomDrawLog final : public core::Implements<core::IEarlyUpdatable> {
public:
    RandomDrawLog(const RandomDrawLogSettings& log, core::IRandomProvider& shared, core::INonSyncRandomProvider& own,
                  const core::ITimeStampProvider& clock)
        : _log(log),
          _providers{&dynamic_cast<core::RandomProvider&>(shared), &dynamic_cast<core::RandomProvider&>(own)},
          _clock(clock) {}

    void EarlyUpdate(float) override {
        std::array<int32_t, 2> counts{};
        for (size_t i = 0; i < counts.size(); ++i) {
            _providers[i]->DebugLog = _log.IsWanted;
            counts[i] = _providers[i]->CallsCountDebug();
        }
        if (!std::exchange(_hasBegun, true)) {
            _before = _last = counts; // skips the draws that chose the players, which a replay doesn't repeat
        }
        if (std::exchange(_last, counts) != counts && _log.IsWanted) {
            core::Logger::Log("Random numbers until second {0}: {1} and {2}", _clock.Time(), counts[0] - _before[0],
                              counts[1] - _before[1]);
        }
    }

private:
    const RandomDrawLogSettings& _log;
    std::array<core::RandomProvider*, 2> _providers;
    const core::ITimeStampProvider& _clock;
    bool _hasBegun = false;
    std::array<int32_t, 2> _before{};
    std::array<int32_t, 2> _last{};
};

} // namespace debugging
