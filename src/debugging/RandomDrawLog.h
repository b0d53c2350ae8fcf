#pragma once

#include "core/container/Implements.h"
#include "core/logging/Logger.h"
#include "core/mediation/Updatables.h"
#include "core/random/RandomProvider.h"
#include "core/time/TimestampProvider.h"

#include <array>

namespace debugging {

/// Whether the random draws of matches are logged, the present one and those to come.
struct RandomDrawLogSettings {
    bool IsWanted = false;
};

/// Logs each draw of a match, and once a frame how many there were. In the logs of a match and of its replay these sums
/// are the same until something is otherwise. What minds draw doesn't count: a replay has none.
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
            _before = _last = counts; // who takes part was drawn, or is known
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
