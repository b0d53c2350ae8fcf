/*
 * Tests when reminders may appear and how the plan of reminders follows the game. The first test
 * asks the time provider directly, with a table of wishes and expected times. The others run a
 * whole player with a second container for the notification services, and compare the plan that
 * the file-based notifications hold. All of them work in a fixed time zone with fixed dates,
 * because the rules about nights depend on local time.
 */
#include "core/LogCapture.h"
#include "meta/Player.h"
#include "shell/language/Translator.h"
#include "shell/notifications/Notifications.h"
#include "shell/notifications/NotificationsInstaller.h"
#include "shell/settings/SettingsStores.h"

#include <gmock/gmock.h>

#include <cstdlib>

namespace shell {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// Sets the time zone to Central European Time for as long as this object exists, with summer time from the last Sunday
/// in March to the last Sunday in October.
struct Zone {
    // In this notation the sign is reversed: -1 means one hour ahead of UTC. M3.5.0 is the last
    // Sunday in March, and /3 puts the change in October at 3 o'clock.
    Zone() { Set("CET-1CEST,M3.5.0,M10.5.0/3"); }
    // A variable that was not set before is removed again rather than set to an empty text.
    ~Zone() { before ? Set(before->c_str()) : Clear(); }

    static void Set(const char* zone) {
        setenv("TZ", zone, 1);
        // The C library reads TZ again here, so that conversions to local time use the new zone.
        tzset();
    }
    static void Clear() {
        unsetenv("TZ");
        tzset();
    }

    // Initialised before the constructor's body runs, so it still sees the old zone. It holds a
    // copy, because the pointer from getenv may become invalid once setenv is called.
    const std::optional<std::string> before =
        std::getenv("TZ") ? std::optional<std::string>(std::getenv("TZ")) : std::nullopt;
};

// Reads the text as local time, so a Zone must exist before this is called.
core::UtcTime At(const std::string& local) {
    return core::ToUtcTime(core::ParseDate(local, core::EarliestDate));
}

} // namespace

TEST(ReminderTimes, AvoidNightsAndEachOther) {
    const Zone zone;
    const DayTime morning{10}, none{}, inTheNight{3};
    // The expected times show the rules: 22:00 and 09:00 are still allowed, 23:30 and 03:00 are
    // night. Reminders need 4 hours between them, and one that is too close moves on from its own
    // time: wanted at 13:00 after one at 12:00, it lands at 17:00, not 16:00. If that leads into
    // the night, as from 20:00 to midnight, the usual time of the next morning is taken.
    const struct {
        const char* name;
        std::vector<std::pair<const char*, DayTime>> wanted;
        const char* last; // when the last of the `wanted` reminders appears; null if no time can be found
    } cases[] = {
        {"in the daytime", {{"2026-12-24 12:00:00", none}}, "2026-12-24 12:00:00"},
        {"when the night starts", {{"2026-12-24 22:00:00", none}}, "2026-12-24 22:00:00"},
        {"when the night ends", {{"2026-12-24 09:00:00", none}}, "2026-12-24 09:00:00"},
        {"late in the evening", {{"2026-12-24 23:30:00", morning}}, "2026-12-25 10:00:00"},
        {"early in the morning", {{"2026-12-24 03:00:00", morning}}, "2026-12-24 10:00:00"},
        {"at night without a usual time", {{"2026-12-24 03:00:00", none}}, nullptr},
        {"too close to another reminder",
         {{"2026-12-24 12:00:00", none}, {"2026-12-24 13:00:00", none}},
         "2026-12-24 17:00:00"},
        {"exactly the minimum interval apart",
         {{"2026-12-24 12:00:00", none}, {"2026-12-24 16:00:00", none}},
         "2026-12-24 16:00:00"},
        {"moved into the night by another reminder",
         {{"2026-12-24 20:00:00", none}, {"2026-12-24 20:00:00", morning}},
         "2026-12-25 10:00:00"},
        {"the usual time is at night too",
         {{"2026-12-24 03:00:00", inTheNight}, {"2026-12-24 03:00:00", inTheNight}},
         nullptr},
        {"on the day that loses an hour", {{"2026-03-29 03:30:00", morning}}, "2026-03-29 10:00:00"},
        {"on the day that gains an hour", {{"2026-10-25 01:30:00", morning}}, "2026-10-25 10:00:00"},
        {"on the evening before the lost hour", {{"2026-03-28 23:00:00", morning}}, "2026-03-29 10:00:00"},
    };
    const NotificationConfig config;
    for (const auto& [name, wanted, last] : cases) {
        // The provider remembers the times it has given out, so each case needs a new one, while
        // the wishes within a case share it.
        FreeNotificationTimeProvider times(config);
        std::optional<core::UtcTime> found;
        for (const auto& [time, usual] : wanted) {
            found = times.GetFreeTime(At(time), usual);
        }
        // The result of the last wish is what counts. An empty text stands for no time on both
        // sides.
        EXPECT_EQ(found ? core::DateText(core::ToLocalTime(*found)) : "", last ? last : "") << name;
    }
    FreeNotificationTimeProvider times(config);
    // Here the usual time is taken even in the daytime: the next 10:00 after 11:00 is tomorrow's,
    // after 09:00 it is today's.
    EXPECT_EQ(times.GetFreeTimeFromDefault(At("2026-12-24 11:00:00"), morning), At("2026-12-25 10:00:00"));
    EXPECT_EQ(times.GetFreeTimeFromDefault(At("2026-12-24 09:00:00"), morning), At("2026-12-24 10:00:00"));

    NotificationConfig rarely;
    // An interval of 100 hours is longer than a day, so the search has to skip several mornings.
    // The same wish is repeated, and the third result, for example, must be at least 200 hours
    // after the first wish.
    rarely.Interval = 100;
    FreeNotificationTimeProvider rare(rarely);
    const core::UtcTime first = At("2026-12-24 10:00:00");
    for (int i = 0; i < 5; ++i) {
        const auto next = rare.GetFreeTime(first, morning);
        ASSERT_TRUE(next);
        EXPECT_GE(*next, first + i * std::chrono::hours(100));
    }
}

namespace {

// A player together with the notification services, whose container has the player's container as
// its parent. The file holds the plan and the stored values hold the player's progress, so passing
// both to a new object imitates a restart.
struct Reminded : meta::Player {
    explicit Reminded(const std::filesystem::path& file = {}, const meta::StoredValues& kept = {})
        : Player(kept), settings{file} {
        project.BindInstance(host);
        project.BindInstance(settings);
        project.Bind<GameSettingsProvider>();
        project.Bind<Translator>();
        core::RawInstaller::Install<NotificationsInstaller>(project);
        project.Build();
        // Every test with this player starts at noon on this day, and the dates expected below are
        // counted from it. The zone member already exists here, as At needs.
        Get<core::IDateTimeProvider>().SetServerDate(At("2026-12-24 12:00:00"));
    }

    // Gives each planned reminder as its local time, a space and its data, in the order of the
    // plan.
    std::vector<std::string> Plan() {
        std::vector<std::string> plan;
        for (const LocalNotification& one : project.Get<FileNotifications>().CurrentPlan().Notifications) {
            plan.push_back(one.FireTime + " " + one.IntentData);
        }
        return plan;
    }

    // The members declared before the container outlive it, which matters because host and
    // settings are bound as instances that live here.
    Zone zone;
    platform::Host host;
    FileNotifications::Settings settings;
    core::Container project{&container};
};

} // namespace

TEST(Reminders, ChangeWithRewardsAndSettings) {
    Reminded player;
    auto& builder = player.project.Get<NotificationBuilder>();
    player.project.Get<NotificationEventObserver>().SettingChanged();
    EXPECT_THAT(player.Plan(), IsEmpty()) << "nothing is scheduled before the first Build";
    builder.Build();
    // One and four days after the start.
    EXPECT_THAT(player.Plan(), ElementsAre("2026-12-25 12:00:00 3", "2026-12-28 12:00:00 3"));

    storage::SetPlayerRounds(player.Get<storage::IStatistics>(), 1);
    player.Get<meta::IDailyRewardController>().TakeReward();
    // The new reminder with data 1 takes noon on the 25th, so the one that was there moves on by
    // the interval of 4 hours to 16:00.
    EXPECT_THAT(player.Plan(), ElementsAre("2026-12-25 12:00:00 1", "2026-12-25 16:00:00 3", "2026-12-28 12:00:00 3"));

    // The added reminder survives the first Update. After ten seconds it is close enough to be
    // cancelled.
    builder.AddTestNotification(NotificationType::DailyReward, 20);
    EXPECT_EQ(player.Plan().size(), 4u);
    builder.Update(0);
    EXPECT_EQ(player.Plan().size(), 4u);
    player.Pass(10s);
    builder.Update(0);
    EXPECT_EQ(player.Plan().size(), 3u) << "reminders that would appear during the game are cancelled";
    // All three remaining reminders are now in the past, the last by a day, yet one Update removes
    // just one of them.
    player.Pass(std::chrono::hours(24 * 5));
    builder.Update(0);
    EXPECT_EQ(player.Plan().size(), 2u) << "only one reminder is cancelled per frame";

    player.project.Get<IGameSettingsProvider>().Data().Notifications = false;
    player.project.Get<NotificationEventObserver>().SettingChanged();
    EXPECT_THAT(player.Plan(), IsEmpty());
}

TEST(Reminders, ReplaceThoseScheduledBeforeARestart) {
    const std::filesystem::path file = std::filesystem::path(testing::TempDir()) / "reminders.json";
    // A file left by an earlier run would look like a plan from before the restart.
    std::filesystem::remove(file);
    meta::StoredValues kept;
    {
        Reminded player(file);
        player.project.Get<NotificationBuilder>().Build();
        player.EndFrame();
        kept = player.Disk();
        player.project.Dispose();
    }
    Reminded player(file, kept);
    // Nothing has been built since the restart, so these two reminders come from the file.
    EXPECT_EQ(player.Plan().size(), 2u);
    player.Pass(1h);
    player.project.Get<NotificationBuilder>().Build();
    // Both times are an hour later and there are still two reminders, not four: Build replaced the
    // loaded ones instead of adding to them.
    EXPECT_THAT(player.Plan(), ElementsAre("2026-12-25 13:00:00 3", "2026-12-28 13:00:00 3"));
    std::filesystem::remove(file);
}

} // namespace shell
