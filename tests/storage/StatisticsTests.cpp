#include "storage/DataServices.h"
#include "storage/StatisticsManager.h"

#include <gmock/gmock.h>

namespace storage {

using Entry = StatisticsEntry;

TEST(Statistics, CompletedMatchesAreAddedToTheTotals) {
    MemoryDataService store;
    core::HostClock clock;
    StatisticsManager statistics(store, clock);
    IStatistics& counters = statistics;

    counters.IncrementValue("player.Kills", 7);
    counters.SessionClear(); // an abandoned match
    counters.StartStopwatch("round.Duration");
    counters.IncrementGlobalValue("player.Kills", 10);
    core::Lifetime listening;
    std::vector<Entry> received;
    counters.OnStatisticsChanged.Subscribe(listening,
                                           [&](const std::string&, const Entry& entry) { received.push_back(entry); });
    counters.IncrementValue("player.Kills", 3);
    counters.IncrementValue("player.Kills", 5);
    EXPECT_THAT(received, testing::ElementsAre(Entry{3, 1, 3}, Entry{8, 2, 5}));
    EXPECT_EQ(counters.GetSessionEntry("player.Kills").Average(), 4);
    EXPECT_EQ(counters.GetEntry("player.Kills"), (Entry{18, 3, 5}));
    EXPECT_EQ(counters.GetGlobalEntry("player.Kills"), (Entry{10, 1, 10}));
    EXPECT_EQ(counters.GetEntry("absent"), Entry());
    EXPECT_EQ(counters.GetSessionEntry("absent"), (Entry{0, 1, 0}));

    clock.Advance(90);
    EXPECT_EQ(counters.StopStopwatch("round.Duration"), 90);
    EXPECT_EQ(counters.StopStopwatch("round.Duration"), 0);
    counters.SessionComplete();
    EXPECT_TRUE(statistics.SessionEntries().IsEmpty());

    StatisticsManager next(store, clock); // after restarting the program
    EXPECT_EQ(next.GetEntry("player.Kills"), (Entry{18, 3, 5}));
    EXPECT_EQ(GetRoundDuration(next), 90);
    EXPECT_THAT(*store.GetString("Player.GlobalStatistics"),
                testing::StartsWith(R"({"_keys":["player.Kills","round.Duration"],"_values":[{"Total":18)"));
}

TEST(Statistics, StopwatchesOfAGroupStopTogether) {
    MemoryDataService store;
    core::HostClock clock;
    StatisticsManager statistics(store, clock);
    for (const char* name : {"rifle.Aim", "RIFLE.Run", "rifle2.Aim"}) {
        statistics.StartStopwatch(name);
    }
    clock.Advance(2);
    EXPECT_EQ(statistics.StopStopwatchGroup("rifle.").Count(), 2);
    EXPECT_EQ(statistics.GetSessionEntryGroup("Rifle").Count(), 2);
    EXPECT_EQ(statistics.StopStopwatch("rifle2.Aim", "aimed"), 2);
    EXPECT_EQ(statistics.GetSessionEntry("aimed"), (Entry{2, 1, 2}));
}

TEST(Statistics, WinsNeverOverflowOrBecomeNegative) {
    MemoryDataService store;
    const core::HostClock clock;
    StatisticsManager statistics(store, clock);
    SetPlayerWins(statistics, 3);
    EXPECT_EQ(statistics.GetGlobalEntry("player.Wins"), (Entry{3, 3, 1}));
    constexpr int32_t MaxWins = std::numeric_limits<int32_t>::max();
    SetPlayerWins(statistics, MaxWins);
    AddPlayerWins(statistics);
    EXPECT_EQ(GetPlayerWins(statistics), MaxWins);
    SetPlayerWins(statistics, 0);
    EXPECT_TRUE(statistics.GlobalEntries().IsEmpty());
    statistics.IncrementGlobalValue("player.Wins", -5);
    EXPECT_EQ(GetPlayerWins(statistics), 0) << "a negative number of wins makes no sense";
}

} // namespace storage
