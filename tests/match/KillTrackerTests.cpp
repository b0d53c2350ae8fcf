/*
 * Checks what is counted when players attack, hurt and kill each other. The Statistics tests hand
 * events straight to the trackers, with databases and a clock that the test fills by hand, so the
 * order of the calls is the whole story. The Scores tests run a complete Game instead and compare
 * how the modes turn the same kills into points, ranks and text.
 */
#include "core/LogCapture.h"
#include "inventory/ItemsConst.h"
#include "inventory/items/ItemBuilding.h"
#include "match/Game.h"
#include "match/HitTracker.h"
#include "match/KillTracker.h"
#include "match/modes/PlayersScores.h"
#include "players/damage/Shots.h"

#include <gmock/gmock.h>

namespace match {

using testing::ElementsAre;

TEST(Statistics, CountEachPlayersKillsDeathsAndAssists) {
    // Time moves only when the test changes `now`, so the distance between two kills is exact.
    struct Clock final : core::ITimeProvider {
        double Realtime() const override { return now; }
        float DeltaTime() const override { return 0; }
        double now = 100;
    };
    const core::EntityId victim(1), killer(2), helper(3), late(4), harmless(5);
    core::EntitiesContext entities;
    core::AEntityIdDatabase<StatisticsEntry> entries(entities);
    core::AEntityIdDatabase<players::Character> characters(entities);
    for (const core::EntityId id : {victim, killer, helper, late, harmless}) {
        entries.Add(id, std::make_shared<StatisticsEntry>());
    }
    characters.Add(victim, std::make_shared<players::Character>());
    // A reference into the victim's character, which the tracker reaches through `characters`.
    // Assigning to it changes the damage behind the next death, and the list stays as it is from
    // one death to the next.
    std::vector<players::DamageEntry>& damages = characters.Get(victim)->DamageApplied;
    Clock clock;
    inventory::WeaponInstancesDatabase weapons;
    GameplayStatisticsPlayerTracker tracker(entries, characters, weapons, clock);
    core::Lifetime listening;
    std::vector<PlayerKillsEventArgs> kills;
    std::vector<std::pair<core::EntityId, float>> assists;
    tracker.OnPlayerKillsUpdate().Subscribe(listening,
                                            [&](const PlayerKillsEventArgs& kill) { kills.push_back(kill); });
    tracker.OnPlayerAssistUpdate().Subscribe(listening, [&](const PlayerAssistsEventArgs& assist) {
        assists.emplace_back(assist.PlayerId, assist.PercentDamageToLastAssists);
    });
    // Reports the last damage in the list as the deadly one, so the list must not be empty.
    const auto die = [&](core::EntityId by) {
        players::Player dead{.EntityId = victim}, cause{.EntityId = by};
        tracker.OnPlayerDead({.Player = dead, .Killer = cause, .Damage = damages.back()});
    };

    // The death comes at 100. The entry at 89 is 11 seconds old and earns no assist, while the one
    // at 90 is exactly 10 old and still belongs to the helper. An entry without an amount earns
    // nothing either.
    damages = {{.Dealer = late, .Timestamp = 89, .Amount = 50},
               {.Dealer = helper, .Timestamp = 90, .Amount = 10},
               {.Dealer = helper, .Timestamp = 95, .Amount = 10},
               {.Dealer = {}, .Timestamp = 96, .Amount = 30},
               {.Dealer = harmless, .Timestamp = 96},
               {.Dealer = victim, .Timestamp = 97, .Amount = 20},
               {.Dealer = killer, .Timestamp = 100, .Amount = 40}};
    die(killer);
    // Two entries of one helper make a single assist. Its share is 20 of 80: the helper's 20, the
    // victim's own 20 and the killer's 40 count, but neither the outdated 50 nor the 30 without a
    // dealer.
    EXPECT_THAT(assists, ElementsAre(std::pair(helper, 0.25f)));
    die(core::EntityId::Null); // death without a killer, e.g. from a bomb in a gunfight
    // The damage is still the same in the last two deaths, so the killer, who isn't named as the
    // cause there, gets an assist for both. That makes 1 kill and 2 assists, and 3 assists for the
    // helper.
    die(victim);

    const auto statistics = [&](core::EntityId id) {
        const StatisticsEntry& entry = *entries.Get(id);
        return std::array{entry.Kills, entry.Assists, entry.Deaths};
    };
    EXPECT_EQ(statistics(victim), (std::array{0, 0, 3}));
    EXPECT_EQ(statistics(killer), (std::array{1, 2, 0}));
    EXPECT_EQ(statistics(helper), (std::array{0, 3, 0}));
    EXPECT_EQ(statistics(late), (std::array{0, 0, 0}));
    EXPECT_EQ(statistics(harmless), (std::array{0, 0, 0}));

    // A single entry replaces the mixed damage, so the next two kills count as instant ones. The
    // weapon and the kind of attack in the event's text come from this entry.
    damages = {{.Dealer = killer,
                .DamageItemId = {7, game::ItemId("Knife")},
                .DamageType = inventory::EDamageType::Contact,
                .Timestamp = 102,
                .Amount = 100,
                .IsQuickAttack = true}};
    // The kills fall at 100, 102 and 104. At 102 the first two form a multi kill of 2; at 104 the
    // first is 4 seconds old and drops out, so it is 2 again, while the streak grows to 3.
    clock.now = 102;
    die(killer);
    clock.now = 104;
    die(killer);
    ASSERT_EQ(kills.size(), 3u) << "deaths without a killer and suicides aren't kills";
    EXPECT_FALSE(kills[0].InstantlyKilled);
    EXPECT_EQ(kills[1].ToText(),
              "PlayerKillsEventArgs, EntityId:@2, PlayerId:GlobalObject, KillStreak:2, TotalKills:2, "
              "InstantlyKilled:True, MultiKills:2, MurderWeaponType:InstanceOf(Knife)[7], DamageType:Contact, "
              "IsQuickAttack:True");
    EXPECT_EQ(kills[2].KillStreak, 3);
    EXPECT_EQ(kills[2].MultiKills, 2) << "the first kill was too long ago";
}

TEST(Statistics, RecogniseWhetherAllDamageCameFromOneAttack) {
    using players::DamageEntry;
    const core::EntityId killer(1), helper(2);
    inventory::WeaponInstancesDatabase weapons;
    // Registers a weapon under its instance id. The number of bullets in a spread tells how many
    // damages a single shot may cause.
    const auto add = [&](int32_t id, const char* name, int32_t bullets) {
        auto weapon = std::make_shared<inventory::WeaponInstance>();
        weapon->TargetInstanceId = {id, game::ItemId(name)};
        weapon->BulletsInSpread = bullets;
        weapons.Add(weapon);
        return weapon->TargetInstanceId;
    };
    const inventory::ItemInstanceId rifle = add(1, "Rifle", 1);
    const inventory::ItemInstanceId shotgun = add(2, "Shotgun", 8);
    const auto pellet = [&](core::EntityId dealer, double seconds) {
        return DamageEntry{.Dealer = dealer, .DamageItemId = shotgun, .Timestamp = seconds};
    };
    const DamageEntry bullet{.Dealer = killer, .DamageItemId = rifle, .Timestamp = 5};
    DamageEntry rocket = bullet, explosion = bullet;
    rocket.DamageType = explosion.DamageType = inventory::EDamageType::Explosive;
    // The explosion has another item than the launcher, and that item isn't registered among the
    // weapons. Only the damage type links the two.
    explosion.DamageItemId = {3, game::ItemId("Explosive")};
    struct Row {
        const char* what;
        std::vector<DamageEntry> damages;
        bool isOne;
    };
    // Time alone doesn't decide: two rifle bullets at the same moment are two attacks, since a
    // rifle fires one bullet at a time. Shotgun pellets 0.07 seconds apart belong to one shot,
    // those 0.5 apart don't. Without any damage there is no attack.
    for (const Row& row :
         {Row{"none", {}, false},
          {"a bullet", {bullet}, true},
          {"two bullets in one frame", {bullet, bullet}, false},
          {"pellets in two frames", {pellet(killer, 5), pellet(killer, 5), pellet(killer, 5.07)}, true},
          {"two shots", {pellet(killer, 5), pellet(killer, 5.5)}, false},
          {"two shooters", {pellet(killer, 5), pellet(helper, 5)}, false},
          {"a rocket and its explosion", {rocket, explosion}, true},
          {"a bullet and an explosion", {bullet, explosion}, false}}) {
        EXPECT_EQ(players::IsSingleAttack(row.damages, weapons), row.isOne) << row.what;
    }
}

TEST(Statistics, RecordWhichOfTheLocalPlayersAttacksHit) {
    players::LocalPlayerProvider localPlayer;
    const core::EntityId self(1), other(2);
    localPlayer.SetLocal(1, self);
    core::EntitiesContext entities;
    core::AEntityIdDatabase<weapons::Weapon> hands(entities);
    // The tracker looks up the local player's weapon here; the end of the test changes its pending
    // attacks.
    hands.Add(self, std::make_shared<weapons::Weapon>());
    WeaponHitsStatisticPlayerTracker tracker(localPlayer, hands);
    const auto attack = [&](core::EntityId by, const game::ItemId& weapon, inventory::EWeaponType type) {
        tracker.OnWeaponAttack({.PlayerId = by, .WeaponId = {1, weapon}, .WeaponType = type});
    };
    const auto hit = [&](core::EntityId by, core::EntityId target, inventory::EDamageType type) {
        tracker.OnDamageApplied({.TargetId = target, .Damage = {.Dealer = by, .DamageType = type}});
    };
    using enum inventory::EDamageType;
    using enum inventory::EWeaponType;
    const game::ItemId rifle("Rifle"), knife("Knife");

    hit(self, other, Ballistic); // ignored, because no shot came before it
    attack(self, rifle, Rifle);
    hit(other, core::EntityId(3), Ballistic); // ignored, because another player dealt the damage
    attack(self, rifle, Rifle);
    hit(self, other, Ballistic);
    EXPECT_TRUE(tracker.IsValidateLastHit());
    attack(self, knife, Melee);
    hit(self, other, Contact);
    attack(self, rifle, Rifle);
    // Hurting oneself isn't a hit, so the third shot remains a miss.
    hit(self, self, Explosive);
    // The shots come first and the stab last, not in order of time: the three shots are false,
    // true, false, and the knife adds the final true.
    EXPECT_THAT(tracker.GetAllHistory(), ElementsAre(false, true, false, true));
    // Asks for the latest two shots, oldest first. Asking for 9 returns just the three that exist,
    // and the stab is in neither answer.
    EXPECT_THAT(tracker.GetShotsHistory(2), ElementsAre(true, false));
    EXPECT_THAT(tracker.GetShotsHistory(9), ElementsAre(false, true, false));
    LogCapture log;
    tracker.PrintHistory();
    EXPECT_THAT(log.Take(), ElementsAre(testing::EndsWith(
                                "AimingHistory\nShoot in isHit:False\nShoot in isHit:True\nShoot in isHit:False")));

    attack(other, rifle, Rifle);
    EXPECT_TRUE(tracker.IsValidateLastHit()) << "other players' attacks don't count";
    // A blow with the fist resets the last hit but adds no entry, so the history keeps its four.
    attack(self, inventory::ItemsConst::Fist, Melee);
    EXPECT_FALSE(tracker.IsValidateLastHit());
    EXPECT_EQ(tracker.GetAllHistory().size(), 4u);

    // A server reports a hit only after the player has fired again.
    for (int i = 0; i < 3; ++i) {
        // The hit arrives while one attack is still pending, so it can't simply be credited to the
        // newest shot. After three rounds the latest three shots in the history must all be hits.
        attack(self, rifle, Rifle);
        hands.Get(self)->PendingAttacks = 1;
        hit(self, other, Ballistic);
    }
    EXPECT_THAT(tracker.GetShotsHistory(3), ElementsAre(true, true, true));
}

TEST(Scores, DependOnTheGameMode) {
    struct Row {
        EGameMode mode;
        std::vector<int32_t> scores; // of players 0, 1, 2 and 9
        std::vector<int> best;
        std::string text;
    };
    // Player 9 kills two, player 1 kills one and player 2 kills itself. In Domination kills give
    // no points, yet they still decide the order. In Gunfight 0, 2, 3 and 8 are dead, which leaves
    // 2 against 4 alive, and the living player 4 takes the third rank from the dead player 0.
    for (const Row& row : {Row{EGameMode::Deathmatch, {0, 1, 0, 2}, {9, 1, 0}, "Alpha 1 : 2 Bravo"},
                           Row{EGameMode::SoloDeathmatch, {0, 1, 0, 2}, {9, 1, 0}, "Jonas 2, Ben 1, Ada 0"},
                           Row{EGameMode::Domination, {0, 0, 0, 0}, {9, 1, 0}, "Alpha 0 : 0 Bravo"},
                           Row{EGameMode::Gunfight, {0, 1, 0, 2}, {9, 1, 4}, "Alpha 2 : 4 Bravo alive"}}) {
        SCOPED_TRACE(core::EnumName(row.mode));
        Game game(row.mode);
        game.Kill(0, 9);
        game.Kill(3, 9);
        game.Kill(8, 1);
        game.Kill(2, 2);
        const auto& scores = game.Get<IPlayersScoreController>();
        const auto all = scores.GetAllScores();
        EXPECT_EQ(all.Count(), 10u);
        EXPECT_EQ((std::vector{all.At(game.Id(0)), all.At(game.Id(1)), all.At(game.Id(2)), all.At(game.Id(9))}),
                  row.scores);
        const auto ordered = scores.GetOrderedScore();
        for (size_t rank = 0; rank < row.best.size(); ++rank) {
            EXPECT_EQ(ordered[rank].Id, game.Id(row.best[rank])) << rank;
        }
        EXPECT_EQ(scores.ToText(), row.text);
    }
}

TEST(Scores, PutLivingPlayersFirstWhenTiedInGunfight) {
    Game game(EGameMode::Gunfight);
    // Players 0 and 6 end with one kill each, but 0 has fallen to 6 and therefore ranks behind it.
    game.Kill(5, 0);
    game.Kill(0, 6);
    const auto ordered = game.Get<IPlayersScoreController>().GetOrderedScore();
    EXPECT_EQ(ordered[0].Id, game.Id(6));
    EXPECT_EQ(ordered[1].Id, game.Id(0));
}

} // namespace match
