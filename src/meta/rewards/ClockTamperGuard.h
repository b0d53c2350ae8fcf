#pragma once

#include "core/time/DateTime.h"
#include "core/time/Uptime.h"
#include "meta/rewards/DailyReward.h"
#include "meta/rewards/Premium.h"

namespace meta {

/// What the game saw when it last looked at the time.
struct SeenTimeData {
    static constexpr const char* StoreKey = "SeenTime";

    // Times in seconds
    int64_t Date = 0; // since 1970; 0: it has never looked
    int64_t Uptime = 0;
    int64_t SetBack = 0; // by so much the clock was set back since, and not forward again
    int64_t TimeOff = 0; // the machine was off for so long since premium began, if its clock was right when it started
    std::optional<int64_t> Zone; // local clocks are ahead by so much

    std::string MachineStart;
};
BOOST_DESCRIBE_STRUCT(SeenTimeData, (), (Date, Uptime, SetBack, TimeOff, Zone, MachineStart))

/// Finds out by how much somebody has set the device's clock or changed its time zone, and moves the player's dates
/// along. So paid days stay as long as they were, and no reward comes sooner.
class ClockTamperGuard final : public core::Implements<core::IServerTimeInitializable> {
public:
    ClockTamperGuard(Stored<SeenTimeData>& seen, Stored<PremiumAccountPlayerData>& premium,
                     Stored<PlayerDailyRewardData>& dailyReward, const core::IDateTimeProvider& clock,
                     const core::IUptime* uptime)
        : _seen(seen), _premium(premium), _dailyReward(dailyReward), _clock(clock), _uptime(uptime) {}

    void OnServerTimeReady() override { Look(); }
    /// Looks at the clock. To be called before a date is set, too: later on, nobody may know how much time has passed
    /// since.
    void Look();
    /// Premium begins now, by the present clock, be that right or wrong.
    void BeginPremium();

    /// Dates move by so much, for whoever keeps further ones.
    core::SafeEvent<std::chrono::seconds> OnDatesMove;

    static core::LocalTime Moved(core::LocalTime date, std::chrono::seconds change);

private:
    /// By how much the clock was changed; less than nothing when it was set back.
    std::chrono::seconds FindChange(std::chrono::seconds now, const core::IUptime::Reading& uptime) const;

    Stored<SeenTimeData>& _seen;
    Stored<PremiumAccountPlayerData>& _premium;
    Stored<PlayerDailyRewardData>& _dailyReward;
    const core::IDateTimeProvider& _clock;
    const core::IUptime* _uptime;
};

} // namespace meta
