/*
 * Checks that remaining premium time and the wait for the next daily reward survive changes of the
 * device's clock and time zone. Machine joins the guard, the premium controller and three stored
 * records over one in-memory store, and lets a test move uptime, date and program start
 * separately. Each test first sets a date and calls OnServerTimeReady, so that the guard has a
 * reference, then disturbs the clock and compares durations, because the dates themselves may
 * shift.
 */
#include "core/LogCapture.h"
#include "meta/rewards/ClockTamperGuard.h"
#include "storage/DataServices.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <ctime>

namespace meta {

using std::chrono::hours;

namespace {

constexpr hours Year(24 * 365);

/// A device whose clock can be changed.
struct Machine : core::IUptime {
    Reading Read() const override { return {start, passed}; }

    // Moves the uptime and the host by the same amount, as real time does. SetClock moves only the
    // date, and this difference is what sets the two apart.
    void Pass(hours time) {
        passed += time;
        host.AdvancePaused(static_cast<double>(std::chrono::seconds(time).count()));
    }
    /// Changes the clock and then checks the time, as the menu does when it opens.
    void SetClock(hours change) {
        clock.SetServerDate(clock.UtcNow() + change);
        watch.OnServerTimeReady();
    }
    void Restart() {
        // Appending makes every start text differ from all earlier ones, so uptime measured before
        // the restart can't be compared with uptime measured after it.
        start += "again";
        passed = {};
    }

    std::string start = "first";
    std::chrono::seconds passed{};
    core::HostClock host;
    core::ServerDateTimeProvider clock{host};
    storage::MemoryDataService store;
    Stored<SeenTimeData> seen{store, SeenTimeData::StoreKey};
    Stored<PremiumAccountPlayerData> paid{store, PremiumAccountPlayerData::StoreKey};
    Stored<PlayerDailyRewardData> reward{store, PlayerDailyRewardData::StoreKey};
    // Must stay below the stores, the clock and the uptime fields: members are initialized in this
    // order, and the guard receives references to them and `this` as its uptime source.
    ClockTamperGuard watch{seen, paid, reward, clock, this};
    PremiumAccountController premium{paid, clock, watch};
};

} // namespace

TEST(ClockTamperGuard, KeepsTheDurationOfPremiumBoughtWhileTheClockIsWrong) {
    const LogCapture log;
    for (const hours wrong : {Year, -Year}) { // clock error when the premium day is bought
        for (const bool restarts : {false, true}) {
            SCOPED_TRACE(core::Format("{0} hours, {1}", wrong.count(), restarts));
            Machine machine;
            machine.clock.SetServerDate(std::chrono::sys_days(std::chrono::year(2026) / 12 / 24));
            machine.watch.OnServerTimeReady();
            machine.SetClock(wrong);
            machine.premium.AddDays(1);
            machine.Pass(hours(2));
            if (restarts) {
                machine.Restart();
            }
            machine.SetClock(-wrong);
            // Two hours have passed, so 22 remain if they were counted. After a restart that time
            // may be lost to the guard, hence the upper bound of 24.
            EXPECT_LE(machine.premium.TimeRemains(), hours(24));
            EXPECT_GE(machine.premium.TimeRemains(), hours(22));
            machine.Pass(hours(24));
            EXPECT_FALSE(machine.premium.IsActive());
        }
    }
}

TEST(ClockTamperGuard, KeepsPremiumTimeAfterARestartWithAWrongClock) {
    const LogCapture log;
    for (const hours wrong : {Year, -Year}) {
        for (const bool isCorrectedInTime : {true, false}) {
            Machine machine;
            machine.clock.SetServerDate(std::chrono::sys_days(std::chrono::year(2026) / 12 / 24));
            machine.watch.OnServerTimeReady();
            machine.premium.AddDays(30);
            machine.Restart();
            machine.SetClock(wrong);
            // With a second restart, the correction is first seen by a program run that never knew
            // the wrong date.
            if (!isCorrectedInTime) {
                machine.Restart();
            }
            machine.SetClock(-wrong);
            EXPECT_EQ(machine.premium.TimeRemains(), hours(24 * 30)) << wrong.count() << isCorrectedInTime;
        }
    }
}

TEST(ClockTamperGuard, KeepsRemainingTimesWhenTheTimeZoneChanges) {
    const LogCapture log;
    Machine machine;
    machine.clock.SetServerDate(std::chrono::sys_days(std::chrono::year(2026) / 12 / 24));
    machine.watch.OnServerTimeReady();
    machine.premium.AddDays(1);
    machine.reward.Data().Date = core::DateText(machine.clock.Now() + hours(20));
    // In POSIX zone texts a minus means east of UTC, so local time goes from UTC+14 to UTC-12, a
    // jump of 26 hours that exceeds both durations checked here.
    for (const char* zone : {"East-14", "West+12", "Home0"}) {
        setenv("TZ", zone, 1);
        tzset();
        machine.watch.OnServerTimeReady();
        EXPECT_EQ(machine.premium.TimeRemains(), hours(24)) << zone;
        const core::LocalTime next = core::ParseDate(machine.reward.Get().Date, core::EarliestDate);
        EXPECT_EQ(next - machine.clock.Now(), hours(20)) << zone;
    }
    unsetenv("TZ");
    tzset();
}

TEST(ClockTamperGuard, KeepsTheWaitForTheNextRewardWhenTheClockIsSetForward) {
    const LogCapture log;
    Machine machine;
    machine.clock.SetServerDate(std::chrono::sys_days(std::chrono::year(2026) / 12 / 24));
    machine.watch.OnServerTimeReady();
    machine.reward.Data().Date = core::DateText(machine.clock.Now() + hours(24));
    // Seven jumps of a day without any uptime: a single one would use up the 24 hours if the date
    // alone counted.
    for (int day = 0; day < 7; ++day) {
        machine.SetClock(hours(24));
    }
    const core::LocalTime next = core::ParseDate(machine.reward.Get().Date, core::EarliestDate);
    EXPECT_EQ(next - machine.clock.Now(), hours(24));
}

} // namespace meta
