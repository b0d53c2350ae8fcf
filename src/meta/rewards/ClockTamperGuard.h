#pragma once

#include "core/time/DateTime.h"
#include "core/time/Uptime.h"
#include "meta/rewards/DailyReward.h"
#include "meta/rewards/Premium.h"

namespace meta {

/// The state of the clock when the game last checked it.
struct SeenTimeData {
    static constexpr const char* StoreKey = "SeenTime";

    // All times are in seconds.
    int64_t Date = 0; // seconds since 1970; 0 before the first check
    int64_t Uptime = 0;
    int64_t SetBack = 0; // how far the clock is still behind after being set back
    // How long the machine has been off since premium began, assuming that its clock was right at startup.
    int64_t TimeOff = 0;
    std::optional<int64_t> Zone; // local time minus UTC

    std::string MachineStart;
};
BOOST_DESCRIBE_STRUCT(SeenTimeData, (), (Date, Uptime, SetBack, TimeOff, Zone, MachineStart))

/// Detects changes to the device's clock or time zone, and moves the player's stored dates by the same amount. This
/// keeps paid premium time at its full length and prevents early rewards.
class ClockTamperGuard final : public core::Implements<core::IServerTimeInitializable> {
public:
    ClockTamperGuard(Stored<SeenTimeData>& seen, Stored<PremiumAccountPlayerData>& premium,
                     Stored<PlayerDailyRewardData>& dailyReward, const core::IDateTimeProvider& clock,
                     const core::IUptime* uptime)
        : _seen(seen), _premium(premium), _dailyReward(dailyReward), _clock(clock), _uptime(uptime) {}

    void OnServerTimeReady() override { Check(); }
    /// Checks the clock. Must also be called before a date is stored, because the time that has passed since the
    /// previous check may be impossible to determine later.
    void Check();
    /// Must be called when premium begins: from then on, the guard adds up how long the machine is switched off.
    void BeginPremium();

    /// Raised with the amount by which dates must move, so that other classes can adjust the dates they store.
    core::SafeEvent<std::chrono::seconds> OnDatesMove;

    static core::LocalTime ShiftDate(core::LocalTime date, std::chrono::seconds change);

private:
    /// Returns by how much the clock has been changed since the last check. The result is negative if it was set back.
    std::chrono::seconds FindChange(std::chrono::seconds now, const core::IUptime::Reading& uptime) const;

    Stored<SeenTimeData>& _seen;
    Stored<PremiumAccountPlayerData>& _premium;
    Stored<PlayerDailyRewardData>& _dailyReward;
    const core::IDateTimeProvider& _clock;
    const core::IUptime* _uptime;
};

} // namespace meta
