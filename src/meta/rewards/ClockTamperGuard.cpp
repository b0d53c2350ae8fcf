#include "meta/rewards/ClockTamperGuard.h"

namespace meta {

using std::chrono::seconds;

template <class T>
static void Move(Stored<T>& stored, std::string T::*date, seconds change, core::LocalTime latest = core::LatestDate) {
    const core::LocalTime before = core::ParseDate(stored.Get().*date, core::EarliestDate);
    const core::LocalTime after = std::min(ClockTamperGuard::ShiftDate(before, change), latest);
    if (after != before) {
        stored.Data().*date = core::DateText(after);
        stored.Save();
    }
}

core::LocalTime ClockTamperGuard::ShiftDate(core::LocalTime date, seconds change) {
    return date == core::EarliestDate
               ? date // no date was set
               : std::clamp<core::LocalTime>(date + change, core::EarliestDate, core::LatestDate);
}

void ClockTamperGuard::Check() {
    const SeenTimeData seen = _seen.Get();
    const auto time = std::chrono::floor<seconds>(_clock.UtcNow());
    const core::LocalTime local = core::ToLocalTime(time);
    const seconds now = time.time_since_epoch();
    const seconds zone = std::chrono::floor<seconds>(local).time_since_epoch() - now;
    const seconds zoneChange = zone - seconds(seen.Zone.value_or(zone.count()));
    const core::IUptime::Reading uptime = _uptime ? _uptime->Read() : core::IUptime::Reading();
    const seconds change = FindChange(now, uptime);
    // If the clock was ahead when the machine started, part of the recorded power-off time never passed. That part is
    // added back to the player's premium time.
    const seconds regained = std::clamp(-change, seconds(0), seconds(seen.TimeOff));
    if (change != seconds(0)) {
        core::Logger::LogWarning("The system clock was changed by {0} seconds.", change.count());
    }
    Move(_premium, &PremiumAccountPlayerData::FinishDate, change + regained + zoneChange);
    Move(_dailyReward, &PlayerDailyRewardData::Date, change + zoneChange, local + std::chrono::days(1));
    if (change + zoneChange != seconds(0)) {
        OnDatesMove(change + zoneChange);
    }

    const bool wasOff = !seen.MachineStart.empty() && !uptime.Start.empty() && uptime.Start != seen.MachineStart;
    const seconds off = wasOff ? std::max(now - seconds(seen.Date) - change, seconds(0)) : seconds(0);
    _seen.Set({.Date = now.count(),
               .Uptime = uptime.Passed.count(),
               .SetBack = std::max<int64_t>(seen.SetBack - (change + regained).count(), 0),
               .TimeOff = seen.TimeOff + (off - regained).count(),
               .Zone = zone.count(),
               .MachineStart = uptime.Start});
}

void ClockTamperGuard::BeginPremium() {
    _seen.Data().TimeOff = 0;
    _seen.Save();
}

seconds ClockTamperGuard::FindChange(seconds now, const core::IUptime::Reading& uptime) const {
    constexpr seconds Tolerance(60); // ignore small corrections, which clocks make all the time
    const SeenTimeData& seen = _seen.Get();
    if (seen.Date == 0) {
        return seconds(0);
    }
    const seconds shown = now - seconds(seen.Date);
    if (!uptime.Start.empty() && uptime.Start == seen.MachineStart) {
        const seconds change = shown - (uptime.Passed - seconds(seen.Uptime));
        return std::chrono::abs(change) < Tolerance ? seconds(0) : change;
    }
    if (shown < seconds(0)) {
        return shown;
    }
    // If the clock has advanced by at least the time that it was set back, assume that it has been corrected.
    return seconds(shown.count() >= seen.SetBack ? seen.SetBack : 0);
}

} // namespace meta
