#include "meta/rewards/ClockWatch.h"

namespace meta {

using std::chrono::seconds;

template <class T>
static void Move(Stored<T>& stored, std::string T::*date, seconds change) {
    const core::LocalTime before = core::ParseDate(stored.Get().*date, core::EarliestDate);
    if (before != core::EarliestDate) {
        stored.Data().*date =
            core::DateText(std::clamp<core::LocalTime>(before + change, core::EarliestDate, core::LatestDate));
        stored.Save();
    }
}

void ClockWatch::Look() {
    const auto now = std::chrono::floor<seconds>(_clock.UtcNow()).time_since_epoch();
    const core::IUptime::Reading uptime = _uptime ? _uptime->Read() : core::IUptime::Reading();
    const seconds change = FindChange(now, uptime);
    if (change != seconds(0)) {
        core::Logger::LogWarning("The clock was set by {0} seconds.", change.count());
        Move(_premium, &PremiumAccountPlayerData::FinishDate, change);
        Move(_dailyReward, &PlayerDailyRewardData::Date, change);
    }
    _seen.Set({.Date = now.count(),
               .Uptime = uptime.Passed.count(),
               .SetBack = std::max<int64_t>(_seen.Get().SetBack - change.count(), 0),
               .MachineStart = uptime.Start});
}

seconds ClockWatch::FindChange(seconds now, const core::IUptime::Reading& uptime) const {
    constexpr seconds Unnoticed(60); // clocks are put right all the time
    const SeenTimeData& seen = _seen.Get();
    if (seen.Date == 0) {
        return seconds(0);
    }
    const seconds shown = now - seconds(seen.Date);
    if (!uptime.Start.empty() && uptime.Start == seen.MachineStart) {
        const seconds change = shown - (uptime.Passed - seconds(seen.Uptime));
        return std::chrono::abs(change) < Unnoticed ? seconds(0) : change;
    }
    if (shown < seconds(0)) {
        return shown;
    }
    return seconds(shown.count() >= seen.SetBack ? seen.SetBack : 0); // it is right again
}

} // namespace meta
