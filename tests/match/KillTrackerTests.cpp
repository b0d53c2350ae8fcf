#include "match/KillTracker.h"

#include <gtest/gtest.h>

namespace match {

TEST(Statistics, OfAKillGoToAllWhoHadAHandInIt) {
    struct Clock final : core::ITimeProvider {
        double Realtime() const override { return 100; }
    };
    const core::EntityId victim(1), killer(2), helper(3), late(4);
    core::EntitiesContext entities;
    core::AEntityIdDatabase<StatisticsEntry> entries(entities);
    core::AEntityIdDatabase<players::Character> characters(entities);
    for (const core::EntityId id : {victim, killer, helper, late}) {
        entries.Add(id, std::make_shared<StatisticsEntry>());
    }
    characters.Add(victim, std::make_shared<players::Character>());
    const Clock clock;
    GameplayStatisticsPlayerTracker tracker(entries, characters, clock);
    const auto die = [&](core::EntityId by) {
        players::Player dead{.EntityId = victim}, cause{.EntityId = by};
        tracker.OnPlayerDead({.Player = dead, .Killer = cause});
    };

    characters.Get(victim)->DamageApplied = {{.Dealer = late, .Timestamp = 89},   {.Dealer = helper, .Timestamp = 90},
                                             {.Dealer = helper, .Timestamp = 95}, {.Dealer = {}, .Timestamp = 96},
                                             {.Dealer = victim, .Timestamp = 97}, {.Dealer = killer, .Timestamp = 100}};
    die(killer);
    die(core::EntityId::Null); // as in a fall
    die(victim);

    const auto deeds = [&](core::EntityId id) {
        const StatisticsEntry& entry = *entries.Get(id);
        return std::array{entry.Kills, entry.Assists, entry.Deaths};
    };
    EXPECT_EQ(deeds(victim), (std::array{0, 0, 3}));
    EXPECT_EQ(deeds(killer), (std::array{1, 2, 0}));
    EXPECT_EQ(deeds(helper), (std::array{0, 3, 0}));
    EXPECT_EQ(deeds(late), (std::array{0, 0, 0}));
}

} // namespace match
