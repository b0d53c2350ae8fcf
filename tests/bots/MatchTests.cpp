/*
 * Plays whole matches between bots without a display and checks what must hold for them: bots
 * move, fight and respawn by the rules, matches end for the right reason, and a seed fixes the
 * course of a match. BotsHost calls a given function while it plays, and signal handlers collect
 * deaths, hits and returns for the expectations at the end. The tests of independence step several
 * HeadlessMatch objects side by side and compare their visible state or a hash of their physics
 * world. In the last test, Quitter counts callbacks in a shared QuitCountdown and then leaves or
 * replaces a Leavable match from within the callback.
 */
#include "bots/AiComponent.h"
#include "bots/AiModelDatabase.h"
#include "bots/BotsHost.h"
#include "bots/HeadlessMatch.h"
#include "bots/roles/SniperHelper.h"
#include "core/collections/Collections.h"
#include "core/mediation/Updatables.h"
#include "inventory/Loot.h"
#include "match/GameModesConfig.h"
#include "match/GameplaySignals.h"
#include "match/states/GameOver.h"
#include "net/replays/SeenMatch.h"
#include "physics/PhysCollisionObject.h"
#include "physics/PhysEngine.h"
#include "physics/StateHash.h"
#include "players/registry/PlayerServices.h"
#include "weapons/WeaponSignals.h"

#include "players/signals/PlayerListeners.h"
#include <fmt/format.h>

#include <set>

namespace bots {

TEST(BotsMatch, BotsFightAllOverTheArenaAndKeepMoving) {
    BotsHost host;
    // Where a player's current stay began and how long it has lasted. The index in the vector is
    // the player's index in the host.
    struct Stay {
        core::Vector3 place;
        float seconds = 0;
    };
    std::vector<Stay> stays(10);
    float longestStay = 0;
    std::set<std::pair<long, long>> squares;
    const auto& perches = host.Get<ISniperAiHelper>();
    host.Play(120, [&] {
        for (size_t i = 0; i < stays.size(); ++i) {
            const core::Vector3& position = host.Of<physics::PhysTransform>(i).Position();
            // Null if the player has no perch; such a player gets no allowance for standing still.
            const auto* perch = perches.PerchOf(host.Players()[i]);
            const bool isLyingInWait = perch && perch->Position().distance(position) < 2;
            // The distance is measured from where the stay began, not from the last frame, so a
            // slow walk also ends a stay once it exceeds 1 m. Dead players and snipers within 2 m
            // of their perch start a new stay in each frame and so never count as stuck.
            if (position.distance(stays[i].place) > 1 || isLyingInWait || IsDead(host.Of<players::Character>(i))) {
                stays[i] = {position};
            }
            // Each call stands for a sixtieth of a second, so 600 calls without a reset reach the
            // limit of 10 seconds.
            longestStay = std::max(longestStay, stays[i].seconds += 1.0f / 60);
            // Rounding puts the squares' centres on multiples of 10 m: x = 14 falls into square 1,
            // x = 16 into square 2. All players share one set.
            squares.insert({std::lround(position.x() / 10), std::lround(position.z() / 10)});
        }
    });
    EXPECT_LT(longestStay, 10);     // seconds; bots may wait behind a corner between two evasive steps
    EXPECT_GT(squares.size(), 28u); // the map has 45 squares, but some of them are solid
}

// Also prints the accuracy, kills and deaths of each bot model.
TEST(BotsMatch, EliteBotsHaveABetterKillRatioThanRecruits) {
    // Totals of one bot model, summed over its bots and over all three matches.
    struct Row {
        int shots = 0;
        int hits = 0; // pellets that hit at the same time count as one
        int kills = 0;
        int deaths = 0;
        double lastHit = -1;
    };
    core::Dictionary<std::string, Row> rows;
    for (int32_t seed = 1; seed <= 3; ++seed) {
        BotsHost host(seed);
        core::Lifetime lifetime;
        // Finds the row through the AiComponent of the player, so both sides of each signal have
        // to be bots. The row is created when its model is first mentioned.
        const auto rowOf = [&](core::EntityId player) -> Row& {
            const auto& entities = host.Get<core::EntitiesContext>();
            return rows.GetOrAdd(entities.Get<AiComponent>(player)->ModelId.TextId::ToText());
        };
        auto& bus = host.Get<players::IPlayerBusSubscriber>();
        bus.Subscribe<weapons::WeaponAttackSignal>(
            lifetime, [&](const weapons::WeaponAttackSignal& signal) { ++rowOf(signal.PlayerId).shots; });
        bus.Subscribe<players::PlayerDamageSignal>(lifetime, [&](const players::PlayerDamageSignal& signal) {
            Row& row = rowOf(signal.Damage.Dealer);
            // The exchange stores the current time and returns the previous one. If three pellets
            // hit at 12.5 s, the first finds an older time and adds 1, while the other two find
            // 12.5 and add 0.
            row.hits += std::exchange(row.lastHit, host.clock.GameSeconds()) != host.clock.GameSeconds();
        });
        bus.Subscribe<players::PlayerDeadSignal>(lifetime, [&](const players::PlayerDeadSignal& signal) {
            // Players who kill themselves add both a kill and a death to their own row.
            ++rowOf(signal.Killer.EntityId).kills;
            ++rowOf(signal.Player.EntityId).deaths;
        });
        host.Play(180);
    }
    fmt::print("kind       shots  % hits  kills  deaths\n");
    for (const auto& [kind, row] : rows) {
        // The percentage is a whole number, rounded down: 1 hit in 3 shots prints 33.
        fmt::print("{:<10}{:>6}{:>8}{:>7}{:>8}\n", kind, row.shots, 100 * row.hits / row.shots, row.kills, row.deaths);
    }
    const auto killsPerDeath = [&](const char* kind) {
        return static_cast<float>(rows.At(kind).kills) / static_cast<float>(rows.At(kind).deaths);
    };
    // If recruits reach 0.8 kills per death, elite bots need more than 1.2.
    EXPECT_GT(killsPerDeath("Elite"), 1.5f * killsPerDeath("Recruit"))
        << "AiModelDatabase.json: the values of Elite and Recruit are too similar.";
}

TEST(BotsMatch, DeadBotsRespawnInTheirBaseAfterTheModesWaitingTime) {
    // A player who is waiting to return. The respawn handler erases the entry, so the list holds
    // just those who are dead at the moment.
    struct Death {
        double time;
        core::EntityId player;
    };
    std::vector<Death> deaths;
    int returns = 0;
    BotsHost host;
    core::Lifetime lifetime;
    auto& bus = host.Get<players::IPlayerBusSubscriber>();
    // A player counts as being on a spawn point when closer than 1 m to it. Anywhere else the
    // result is None, so a bot that returns in the wrong place fails the comparison with its first
    // base.
    const auto baseOf = [&](size_t index) { // returns the team whose spawn point the player is on
        const core::Vector3& position = host.Of<physics::PhysTransform>(index).Position();
        const auto map = host.Get<game::IGameSceneConfigDataContext>().GetContextConfigData();
        for (const auto& [team, points] : map->TeamSpawnPoints) {
            if (std::ranges::any_of(points,
                                    [&](const auto& point) { return point.Position().distance(position) < 1; })) {
                return team;
            }
        }
        return players::EPlayerTeam::None;
    };
    // Recorded before the first frame is played, while the players still stand where they started.
    std::vector<players::EPlayerTeam> bases;
    for (size_t i = 0; i < 10; ++i) {
        bases.push_back(baseOf(i));
    }
    EXPECT_NE(bases.front(), bases.back()) << "the teams start from opposite sides";

    bus.Subscribe<players::PlayerDeadSignal>(lifetime, [&](const players::PlayerDeadSignal& signal) {
        EXPECT_EQ(signal.Killer.Type, players::EPlayerType::Bot);
        const bool isOwnRocket = signal.Killer.EntityId == signal.Player.EntityId;
        // Ids 1 to 5 form one team and 6 to 10 the other. Killer 3 and victim 8 give true != false
        // and pass; killer 3 and victim 4 give true != true and fail.
        EXPECT_TRUE(isOwnRocket || (signal.Killer.Id.Value <= 5) != (signal.Player.Id.Value <= 5));
        deaths.push_back({host.clock.GameSeconds(), signal.Player.EntityId});
    });
    bus.Subscribe<players::PlayerRespawnSignal>(lifetime, [&](const players::PlayerRespawnSignal& signal) {
        ++returns;
        const auto death = std::ranges::find(deaths, signal.PlayerId, &Death::player);
        // Ends only this handler if the player wasn't known to be dead; the match plays on.
        // Without it, the next lines would read past the end of the list.
        ASSERT_NE(death, deaths.end());
        // The tolerance is slightly more than one frame of 1/60 s, since a return can only happen
        // on a frame.
        EXPECT_NEAR(host.clock.GameSeconds() - death->time,
                    host.Get<match::ICommonSettingsHelper>().CommonSettings().WaitForRespawn, 0.02);
        deaths.erase(death);

        // Player ids start at 1 and indexes at 0, so player 10 has index 9.
        const auto index = static_cast<size_t>(core::GetPlayerId(signal.PlayerId).Value - 1);
        const core::Vector3 position = host.Of<physics::PhysTransform>(index).Position();
        EXPECT_EQ(baseOf(index), bases[index]);
        EXPECT_GE(host.Of<players::Character>(index).Health,
                  host.Get<players::ICharacterModelDatabase>().First().HealthMaximum);
        // Both hit boxes have to be back in the physics world and to have moved along with the
        // player.
        for (const auto& box : {host.Of<players::Body>(index).HeadHitCollider, //
                                host.Of<players::Body>(index).BodyHitCollider}) {
            EXPECT_TRUE(box->CollisionObject()->IsInWorld());
            EXPECT_LT(box->Position().distance(position), 2) << "no hit box is left where the player died";
        }
    });
    // In each frame between death and return, the head's hit box must be out of the physics world.
    host.Play(40, [&] {
        for (const Death& death : deaths) {
            const auto index = static_cast<size_t>(core::GetPlayerId(death.player).Value - 1);
            EXPECT_FALSE(host.Of<players::Body>(index).HeadHitCollider->CollisionObject()->IsInWorld());
        }
    });
    // The checks of a return run only inside its handler, so without this line the test would pass
    // if nobody ever came back.
    EXPECT_GT(returns, 5);
}

TEST(BotsMatch, ContinuesWhenPlayersLeaveDuringTheFight) {
    for (const int32_t seed : {1, 2, 3}) {
        BotsHost host(seed);
        host.Play(12);
        // Here left is the number of players after the removal. It runs from 9 down to 2, so eight
        // of the ten players leave one by one.
        for (size_t left = 9; left > 1; --left) {
            // Read again in each round, because the list gets shorter. The one who leaves is taken
            // from its middle: index 4 of ten players, index 1 of the last three.
            const std::vector<core::EntityId> players = host.Players();
            host.Get<players::IPlayersManager>().Remove(players[left / 2]);
            host.Play(1.5f);
            ASSERT_EQ(host.Get<core::EntitiesContext>().Count<players::Character>(), left);
        }
    }
}

TEST(BotsMatch, EachVariantEndsByItsOwnRules) {
    using enum game::EGameMode;
    // A variant, the map it is played on and the reason for which it has to end.
    struct Case {
        game::EGameMode mode;
        game::EGameSubMode variant;
        game::EScene map;
        match::EGameOverType end;
    };
    using enum game::EGameSubMode;
    for (const Case& one :
         {Case{Deathmatch, DeathmatchBlitz, game::EScene::DeathmatchDay, match::EGameOverType::Points},
          {Deathmatch, DeathmatchChaos, game::EScene::DeathmatchDay, match::EGameOverType::Points},
          {SoloDeathmatch, SoloDeathmatchBlitz, game::EScene::SoloDeathmatchDay, match::EGameOverType::Points},
          {Domination, DominationBlitz, game::EScene::Domination01, match::EGameOverType::Points},
          {Gunfight, GunfightKillZone, game::EScene::GunfightDay, match::EGameOverType::Died},
          {Gunfight, GunfightHill, game::EScene::GunfightDay, match::EGameOverType::Flag}}) {
        SCOPED_TRACE(core::EnumName(one.variant));
        // Seeds the process anew for each variant, so that the random numbers used by one match
        // don't depend on how long the previous one took.
        core::SeedProcess(3);
        constexpr float MaxSeconds = 900; // a hill can be contested for minutes
        HeadlessMatch match({.RandomSeed = 3,
                             .GameMode = one.mode,
                             .GameSubMode = one.variant,
                             .Scene = one.map,
                             .Duration = MaxSeconds});
        // The match's own duration equals this limit, so the clock doesn't cut a match short
        // before points, deaths or the flag decide it.
        while (!match.IsOver() && match.clock.GameSeconds() < MaxSeconds) {
            match.Frame();
        }
        EXPECT_EQ(match.Container().Get<match::IGameOverController>().GameOverInfo().GameOverType, one.end);
    }
}

TEST(BotsMatch, TheSameSeedGivesTheSameMatch) {
    // Returns x, y and z of all ten players for each call, one after the other, so two results are
    // equal only if every position agrees.
    const auto play = [](int32_t seed) {
        BotsHost host(seed);
        std::vector<float> coordinates;
        host.Play(10, [&] {
            for (size_t i = 0; i < 10; ++i) {
                const core::Vector3& position = host.Of<physics::PhysTransform>(i).Position();
                coordinates.insert(coordinates.end(), {position.x(), position.y(), position.z()});
            }
        });
        return coordinates;
    };
    // The numbers are compared without a tolerance: a rounding difference in a single frame is
    // enough to fail.
    EXPECT_TRUE(play(7) == play(7));
    // Shows that the seed matters at all; otherwise a match that ignores it would pass the line
    // above.
    EXPECT_FALSE(play(7) == play(8));
}

static net::SeenMatch Seen(HeadlessMatch& match) {
    net::SeenMatch seen(match.Container());
    seen.score.clear(); // contains the names of the bots, which differ between matches
    return seen;
}

/// Earlier matches must not affect a match, however long they were. `SEEDED_MATCHES=20` plays 20 matches of each mode.
TEST(BotsMatch, IsUnaffectedByEarlierMatches) {
    using enum game::EGameMode;
    constexpr int Frames = 40 * HeadlessMatch::FramesPerSecond;
    const char* wanted = std::getenv("SEEDED_MATCHES");
    // Without the variable, one match per mode is played. Text that isn't a number becomes 0, and
    // then none is.
    const int32_t matches = wanted ? std::atoi(wanted) : 1;
    for (const auto& [mode, map] : {std::pair(Deathmatch, game::EScene::DeathmatchDay),
                                    {SoloDeathmatch, game::EScene::SoloDeathmatchDay},
                                    {Domination, game::EScene::Domination01},
                                    {Gunfight, game::EScene::GunfightDay},
                                    {BattleRoyale, game::EScene::BattleRoyale}}) {
        int32_t others = 0;
        for (int32_t seed = 1; seed <= matches; ++seed) {
            players::MatchInfo info = match::GameModeHelper::GetFirstMatch(mode, map);
            info.RandomSeed = seed;
            HeadlessMatch first(info);
            HeadlessMatch second(match::StandaloneMatch::DefaultMatch());
            // The earlier match gets longer with the seed, 7.7 s for seed 1 and 15.4 s for seed 2,
            // so that it is left at different stages.
            second.Play(7.7f * static_cast<float>(seed));
            second.SwitchTo(info);
            // A frame of no duration updates the new match once without putting it ahead of the
            // first one.
            second.Frame(0);
            const auto areSame = [&] { return Seen(first) == Seen(second); };
            int frame = 0;
            // Stops at the first difference, so that frame tells how many frames both matches
            // stayed alike. After the last frame the states are compared once more below.
            for (; frame < Frames && areSame(); ++frame) {
                first.Frame();
                second.Frame();
            }
            others += !areSame();
            EXPECT_TRUE(areSame()) << core::EnumName(mode) << " of seed " << seed << " until frame " << frame;
        }
        if (wanted) {
            std::printf("%s: %d of %d are others\n", core::EnumName(mode).c_str(), others, matches);
        }
    }
}

namespace {

// Shared by the test and both Quitters: the number of callbacks still to come before end is
// called.
struct QuitCountdown {
    int left = 0;
    std::function<void()> end;
};

/// Ends or replaces the match from inside one of the match's callbacks.
class Quitter final : public core::Implements<match::IGameStartListener, match::IGameOverListener,
                                              players::IPlayerAddedListener, players::IPlayerEnableListener,
                                              players::IPlayerDamageListener, players::IPlayerDeadListener,
                                              players::IPlayerRespawnListener, inventory::IItemLootSpawnedListener,
                                              core::IEarlyUpdatable, core::IUpdatable, core::IFixedUpdatable> {
public:
    explicit Quitter(QuitCountdown& countdown) : _countdown(countdown) {}

    void OnGameStart(const match::GameStartSignal&) override { CountDown(); }
    void OnGameOver(const match::GameOverSignal&) override { CountDown(); }
    void OnPlayerAdded(const players::PlayerAddedSignal&) override { CountDown(); }
    void OnPlayerEnable(const players::PlayerEnableSignal&) override { CountDown(); }
    void OnDamageApplied(const players::PlayerDamageSignal&) override { CountDown(); }
    void OnPlayerDead(const players::PlayerDeadSignal&) override { CountDown(); }
    void OnPlayerRespawn(const players::PlayerRespawnSignal&) override { CountDown(); }
    void OnItemLootSpawned(const inventory::ItemLootSpawnedSignal&) override { CountDown(); }
    // The updates count as well, so a countdown runs out even while nobody is hurt, returns or
    // drops anything.
    void EarlyUpdate(float) override { CountDown(); }
    void Update(float) override { CountDown(); }
    void FixedUpdate(float) override { CountDown(); }

private:
    void CountDown() {
        // Only the step to exactly 0 calls end. Further callbacks in the same frame go on to -1,
        // -2 and so on and do nothing until the test sets a new number.
        if (--_countdown.left == 0) {
            _countdown.end();
        }
    }

    // Has to outlive the match; the test therefore declares the countdown first.
    QuitCountdown& _countdown;
};

/// A match that can also be left from inside one of its callbacks.
struct Leavable : match::StandaloneMatch {
    using StandaloneMatch::StandaloneMatch;

    // May run in the middle of an update. The flag tells Frame, and later the test, that the logic
    // has been disposed of.
    void Leave() {
        isLeft = true;
        logic.Dispose();
    }
    void Frame(float seconds) {
        Advance(seconds);
        // A callback during Advance may have left the match, and logic that has been disposed of
        // must not be updated.
        if (!isLeft) {
            logic.Update(seconds);
        }
    }

    bool isLeft = false;
};

} // namespace

TEST(BotsMatch, IsUnaffectedByAnotherMatchInTheSameProcess) {
    players::MatchInfo info = match::StandaloneMatch::DefaultMatch();
    info.RandomSeed = 5;
    HeadlessMatch one(info);
    info.RandomSeed = 6;
    HeadlessMatch another(info);
    // Has the same seed as the one before, but is played only after the other two have finished.
    HeadlessMatch alone(info);
    constexpr int Frames = 20 * HeadlessMatch::FramesPerSecond;
    for (int frame = 0; frame < Frames; ++frame) {
        one.Frame();
        another.Frame();
    }
    for (int frame = 0; frame < Frames; ++frame) {
        alone.Frame();
    }
    const auto stateOf = [](HeadlessMatch& match) {
        return physics::StateHash(match.Get<physics::PhysEngine>().World());
    };
    EXPECT_EQ(stateOf(another), stateOf(alone));
    // Different seeds must give different hashes, or the equality above would prove nothing.
    EXPECT_NE(stateOf(another), stateOf(one));
}

TEST(BotsMatch, CanEndOrBeReplacedAtAnyMoment) {
    QuitCountdown countdown;
    Leavable match(
        match::StandaloneMatch::DefaultMatch(), {},
        [](core::Container& container) {
            core::RawInstaller::Install<RawBotsInstaller>(container);
            container.Bind<Quitter>();
        },
        [&](core::Container& project) {
            // A match of 4 seconds, instant respawns and weapons that lie on the map make the
            // rarer callbacks frequent enough to be hit by a countdown.
            auto& rules = project.Get<match::GameModesConfig>().DeathmatchSettingsList.front().CommonSettings;
            rules.MatchDuration = 4;
            rules.WaitForRespawn = 0;
            rules.WeaponPickMode = inventory::EWeaponPickMode::ProcureOnSite;
            project.BindInstance(countdown);
            core::RawInstaller::Install<RawBotsDataInstaller>(project);
            // This Quitter is called before the match's own listeners, and the one that the match binds is called last.
            project.Bind<Quitter>();
        });
    // Set only after the match exists. Callbacks during its construction can't call the empty
    // function, because they count down from 0 to -1 and below.
    countdown.end = [&] {
        using enum game::EGameMode;
        // Unknown stands for leaving the match, so about one quit in five leaves it and the others
        // switch to another mode.
        constexpr game::EGameMode Choices[] = {Unknown, Deathmatch, SoloDeathmatch, Domination, Gunfight};
        const game::EGameMode choice = core::RandomElem(Choices);
        if (choice == Unknown) {
            match.Leave();
        } else {
            match.Get<game::IGameModeSwitcher>().SwitchForLocalRandomScene(choice);
        }
    };
    for (int quits = 0; quits < 50; ++quits) {
        // After Leave there is no running match, so a new one is started from outside. After a
        // switch, the replacement simply plays on.
        if (match.isLeft) {
            match.isLeft = false;
            match.SwitchForLocalRandomScene(game::EGameMode::Deathmatch);
        }
        // Quits 0, 3, 6 and so on may wait for hundreds of callbacks and reach later stages of a
        // match; the others strike soon after the start.
        countdown.left = core::GlobalRandom().Next(1, quits % 3 == 0 ? 800 : 40);
        while (countdown.left > 0) {
            match.Frame(1.0f / 30);
        }
    }
}

} // namespace bots
