#include "bots/AiController.h"
#include "bots/HeadlessMatch.h"
#include "core/LogCapture.h"
#include "core/math/QuaternionUtility.h"
#include "inventory/Inventory.h"
#include "inventory/ItemsConst.h"
#include "match/Timers.h"
#include "match/modes/PlayersScores.h"
#include "net/sync/LoopbackLink.h"
#include "net/sync/SyncInstallers.h"
#include "net/sync/Witness.h"
#include "net/sync/WorldStateApplicator.h"
#include "players/movement/CharacterContext.h"

#include <gmock/gmock.h>

#include <set>

// A replicated match must look the same as the original.

namespace {

using namespace net;

/// Two matches in one process. The second one only knows the first one through its messages.
class Mirror {
public:
    explicit Mirror(game::EGameMode mode, int32_t seed = 5) : Mirror(InfoOf(mode, seed)) {}
    explicit Mirror(const players::MatchInfo& match)
        : original(match, {}, &core::RawInstaller::Install<RawReplicationInstaller>),
          copy(ReplicaInfo(), {}, &core::RawInstaller::Install<RawReplicaInstaller>) {}

    void Frame() {
        original.Frame();
        // With uneven updates, some frames' updates are only sent together with the next frame's.
        if (!isUneven || _random.Next(3) > 0) {
            _link.Replicate();
        }
        if (sendsFullStates) {
            copy.Get<IWorldStateApplicator>().ApplyFirstState(original.Get<IWorldStateWriter>().WriteFullState());
        }
        for (_owedSeconds += match::StandaloneMatch::FrameSeconds; _owedSeconds >= frameSeconds / 2;
             _owedSeconds -= frameSeconds) {
            copy.Frame(frameSeconds);
        }
    }

    /// Advances the original without replicating it.
    void SkipFrames(int count) {
        for (int i = 0; i < count; ++i) {
            original.Frame();
        }
    }
    void Frames(int count) {
        for (int i = 0; i < count; ++i) {
            Frame();
        }
    }

    bots::HeadlessMatch original;
    bots::HeadlessMatch copy;
    float frameSeconds = match::StandaloneMatch::FrameSeconds; // duration of the copy's frames
    bool sendsFullStates = false;                              // in every frame, as if the copy kept asking for them
    bool isUneven = false;                                     // updates arrive irregularly

private:
    static players::MatchInfo InfoOf(game::EGameMode mode, int32_t seed) {
        auto match = match::GameModeHelper::GetFirstMatch(
            mode, mode == game::EGameMode::Domination ? game::EScene::Domination01
                  : mode == game::EGameMode::Gunfight ? game::EScene::GF01
                                                      : game::EScene::DeathmatchDay);
        match.RandomSeed = seed;
        return match;
    }

    /// Describes the match as a recording does. Network messages would omit the players' grenades.
    players::MatchInfo ReplicaInfo() {
        players::MatchInfo match = original.Get<players::MatchInfo>();
        match.Players = original.Get<players::IPlayersInfoDatabase>().Values();
        match.IsReplicated = true;
        return match;
    }

    LoopbackLink _link{original.Container(), copy.Container()};
    float _owedSeconds = 0;
    core::Random _random{1};
};

/// Compares how often each event happens in several matches and their copies. In a single match, a player who keeps
/// interrupting a reload could already make the difference.
class EventComparison {
public:
    static constexpr std::array<int32_t, 3> Seeds{5, 6, 7}; // one per match

    void Add(const Witness& original, const Witness& copy) {
        for (const auto& [what, count] : original.counts) {
            _counts[what].first += count;
        }
        for (const auto& [what, count] : copy.counts) {
            _counts[what].second += count;
        }
    }
    void Ignore(const std::string& what) { _counts.erase(what); }
    void ExpectSimilarCounts() const {
        for (const auto& [what, counts] : _counts) {
            const auto& [original, copy] = counts;
            EXPECT_NEAR(copy, original, 2 * Seeds.size() + original / 8) << what;
        }
    }

private:
    std::map<std::string, std::pair<int, int>> _counts; // in the originals and in the copies
};

class MirrorOfMode : public testing::TestWithParam<game::EGameMode> {};

TEST_P(MirrorOfMode, MatchesTheOriginal) {
    Mirror mirror(GetParam());
    core::Lifetime subscriptions;
    mirror.copy.Get<players::IPlayerBusSubscriber>().Subscribe<inventory::ItemLootSpawnedSignal>(
        subscriptions, [&](const inventory::ItemLootSpawnedSignal& signal) {
            const auto here = mirror.original.Get<core::EntitiesContext>().Get<physics::PhysTransform>(signal.LootId);
            const auto there = mirror.copy.Get<core::EntitiesContext>().Get<physics::PhysTransform>(signal.LootId);
            EXPECT_TRUE(!here || there->Position().distance(here->Position()) < 0.05f) << "dropped elsewhere";
        });
    for (int frame = 0; frame < 120 * 60 && !mirror.original.IsOver(); ++frame) {
        mirror.Frame();
    }
    if (!mirror.original.IsOver()) {
        mirror.original.Get<match::ITimer>().SetTime(0); // ends the match, so that the copy can catch up
    }
    mirror.Frames(60);
    auto& original = mirror.original.Get<core::EntitiesContext>();
    auto& copy = mirror.copy.Get<core::EntitiesContext>();
    ASSERT_EQ(copy.Count<players::Player>(), original.Count<players::Player>());
    for (auto&& [id, player] : original.All<players::Player>()) {
        SCOPED_TRACE(id.ToText());
        const auto& here = *original.Get<physics::PhysTransform>(id);
        const auto& there = *copy.Get<physics::PhysTransform>(id);
        EXPECT_LT((here.Position() - there.Position()).length(), 0.1f);
        const auto& alive = *original.Get<players::Character>(id);
        const auto& replica = *copy.Get<players::Character>(id);
        EXPECT_EQ(replica.Status, alive.Status);
        EXPECT_NEAR(replica.Health, alive.Health, 0.01f);
        EXPECT_NEAR(replica.Armor, alive.Armor, 0.01f);
        const auto& replicaArms = mirror.copy.Get<weapons::IPlayerArmsHelper>();
        if (!replicaArms.IsWeaponSelectionState(id)) { // otherwise the copy must first finish changing weapons
            EXPECT_EQ(copy.Get<weapons::Weapon>(id)->NextWeaponId, original.Get<weapons::Weapon>(id)->NextWeaponId);
            const auto* replica = copy.Get<weapons::Weapon>(id)->WeaponInstance.get();
            if (replica && !mirror.original.Get<weapons::IPlayerArmsHelper>().IsWeaponSelectionState(id)) {
                EXPECT_EQ(replica->ItemId, original.Get<weapons::Weapon>(id)->WeaponId);
                EXPECT_EQ(replica->UpgradeLevel, original.Get<weapons::Weapon>(id)->WeaponInstance->UpgradeLevel);
            }
        }
        EXPECT_EQ(copy.Get<inventory::PlayerInventory>(id)->Weapons,
                  original.Get<inventory::PlayerInventory>(id)->Weapons);
    }
    std::vector<core::EntityId> loot[2];
    for (auto&& [id, item] : original.All<inventory::ItemLoot>()) {
        loot[0].push_back(id);
    }
    for (auto&& [id, item] : copy.All<inventory::ItemLoot>()) {
        loot[1].push_back(id);
    }
    EXPECT_THAT(loot[1], testing::UnorderedElementsAreArray(loot[0]));
    const auto& status = mirror.original.Get<match::MatchStatus>();
    const auto& replicaStatus = mirror.copy.Get<match::MatchStatus>();
    EXPECT_EQ(replicaStatus.State, status.State);
    for (const match::TeamStatus& team : status.Teams) {
        EXPECT_EQ(replicaStatus.ScoreOf(team.Team), team.Score);
    }
    for (const match::PlayerStatus& player : status.Players) {
        EXPECT_EQ(replicaStatus.Of(player.Id).Kills, player.Kills);
        EXPECT_EQ(replicaStatus.Of(player.Id).Result(), player.Result());
    }
    EXPECT_EQ(replicaStatus.Winner, status.Winner);
    EXPECT_EQ(replicaStatus.GameOverType, status.GameOverType);
    EXPECT_NEAR(replicaStatus.SecondsLeft, status.SecondsLeft, 0.2f);
    EXPECT_EQ(mirror.copy.Get<match::IGameplayFsm>().CurrentState(), status.State);
    EXPECT_EQ(mirror.copy.Get<match::IPlayersScoreController>().ToText(),
              mirror.original.Get<match::IPlayersScoreController>().ToText());
    ASSERT_EQ(replicaStatus.Places.size(), status.Places.size());
    for (const match::ObjectiveStatus& place : status.Places) {
        const match::ObjectiveStatus* replica = replicaStatus.FindObjective(place.Id);
        ASSERT_NE(replica, nullptr);
        EXPECT_LT((replica->Position - place.Position).length(), 0.1f);
        EXPECT_EQ(replica->Owner, place.Owner);
    }
}

TEST_P(MirrorOfMode, RaisesTheSameEventsAsTheOriginal) {
    EventComparison events;
    for (const int32_t seed : EventComparison::Seeds) {
        Mirror mirror(GetParam(), seed);
        Witness original(mirror.original.Container());
        Witness copy(mirror.copy.Container());
        int moves = 0;
        int movesSeen = 0;
        for (int frame = 0; frame < 120 * 60 && !mirror.original.IsOver(); ++frame) {
            mirror.Frame();
            for (auto&& [id, context] : mirror.original.Get<players::ICharacterContextDatabase>().All()) {
                if (!context.IsActive()) { // the dead keep their last state
                    continue;
                }
                const auto* seen = mirror.copy.Get<players::ICharacterContextDatabase>().TryGet(id);
                ++moves;
                movesSeen += seen && seen->CurrentState == context.CurrentState;
            }
        }
        EXPECT_GT(movesSeen, 0.98 * moves);
        EXPECT_EQ(copy.deaths, original.deaths);
        events.Add(original, copy);
    }
    events.ExpectSimilarCounts();
}

TEST_P(MirrorOfMode, RaisesTheSameEventsAtAnyFrameRateDespiteIrregularUpdates) {
    for (const float framesPerSecond : {30.0f, 144.0f}) {
        SCOPED_TRACE(core::Format("{0} frames a second", framesPerSecond));
        EventComparison events;
        for (const int32_t seed : EventComparison::Seeds) {
            Mirror mirror(GetParam(), seed);
            mirror.frameSeconds = 1 / framesPerSecond;
            mirror.isUneven = true;
            Witness original(mirror.original.Container());
            Witness copy(mirror.copy.Container());
            for (int frame = 0; frame < 60 * 60 && !mirror.original.IsOver(); ++frame) {
                mirror.Frame();
            }
            events.Add(original, copy);
        }
        events.Ignore("bullet hit"); // each match simulates bullets itself
        events.ExpectSimilarCounts();
    }
}

TEST_P(MirrorOfMode, ShowsTheCurrentStateWhenJoiningLate) {
    LogCapture log;
    Mirror mirror(GetParam());
    mirror.SkipFrames(14 * 60);
    mirror.Frame();
    mirror.copy.Frame();
    Witness original(mirror.original.Container());
    Witness copy(mirror.copy.Container());
    const auto living = [](bots::HeadlessMatch& match) {
        std::vector<core::EntityId> seen;
        for (auto&& [id, player] : match.Get<core::EntitiesContext>().All<players::Player>()) {
            if (player.Enabled && IsAlive(players::GetCharacter(match.Get<core::EntitiesContext>(), id))) {
                seen.push_back(id);
            }
        }
        return seen;
    };
    EXPECT_EQ(living(mirror.copy), living(mirror.original));
    for (int frame = 0; frame < 30 * 60 && !mirror.original.IsOver(); ++frame) {
        mirror.Frame();
    }
    EXPECT_EQ(living(mirror.copy), living(mirror.original));
    EXPECT_EQ(copy.deaths, original.deaths);
    EXPECT_NEAR(copy.attacks, original.attacks, 8) << "in the first moments, some players haven't drawn a weapon yet";
    EXPECT_EQ(copy.counts["return"], original.counts["return"]);
    EXPECT_THAT(log.Take(), testing::Not(testing::Contains(testing::HasSubstr("CheckPlayerDead"))));
}

TEST(Mirror, WarnsOnceAboutADeathWithoutAHit) {
    Mirror mirror(game::EGameMode::Deathmatch);
    mirror.Frames(60);
    LogCapture log;
    mirror.original.Get<players::ICharacterController>().SetHealth(mirror.original.Players().front(), 0);
    mirror.Frames(60);
    EXPECT_THAT(log.Take(), testing::ElementsAre(testing::HasSubstr("CheckPlayerDead ! DamageRecieved: []")));
}

TEST(Mirror, ReportsEachDeathOnceDespiteRepeatedFullStates) {
    Mirror mirror(game::EGameMode::Deathmatch);
    Witness original(mirror.original.Container());
    Witness copy(mirror.copy.Container());
    mirror.sendsFullStates = true;
    mirror.Frames(40 * 60);
    EXPECT_GT(original.deaths.size(), 5u);
    EXPECT_EQ(copy.deaths, original.deaths);
}

TEST(Mirror, NamesTheWeaponOfEachDeathWhateverTheKillerHolds) {
    Mirror mirror(game::EGameMode::Deathmatch);
    mirror.original.Get<bots::IAiController>().SetLocalIsEnabled(false);
    mirror.Frames(240); // until spawn protection has ended
    Witness original(mirror.original.Container());
    Witness copy(mirror.copy.Container());
    const std::vector<core::EntityId> players = mirror.original.Players();
    const auto& explosives = mirror.original.Get<inventory::IExplosiveInstanceDatabase>();
    const auto& weapons =
        mirror.original.Get<core::EntitiesContext>().Get<inventory::PlayerInventory>(players[0])->Weapons;
    const inventory::ItemInstanceId items[] = {weapons[0],
                                               weapons[1],
                                               {},
                                               explosives.GetInstanceId(inventory::ItemsConst::CavalierExplosive),
                                               explosives.GetInstanceId(inventory::ItemsConst::DischargeExplosive)};
    for (size_t i = 0; i < std::size(items); ++i) {
        mirror.original.Get<players::IDamageController>().AddDamage(players[i + 1],
                                                                    {.Dealer = players[0],
                                                                     .DamageItemId = items[i],
                                                                     .DamageType = inventory::EDamageType::Explosive,
                                                                     .Amount = 1000});
    }
    mirror.Frames(10);
    EXPECT_EQ(original.deaths.size(), std::size(items));
    EXPECT_EQ(copy.deaths, original.deaths);
}

TEST(Mirror, KeepsTheClockRunningUnlessTheSameTimeArrivesLater) {
    Mirror mirror(game::EGameMode::Deathmatch);
    mirror.Frames(120);
    const WorldState state = mirror.original.Get<IWorldStateWriter>().WriteFullState();
    const float& secondsLeft = mirror.copy.Get<match::MatchStatus>().SecondsLeft;
    const auto apply = [&] { mirror.copy.Get<IWorldStateApplicator>().ApplyFirstState(state); };
    const auto wait = [&] {
        for (int frame = 0; frame < 30; ++frame) {
            mirror.copy.Frame();
        }
    };
    apply();
    apply();
    const float time = secondsLeft;
    wait();
    EXPECT_NEAR(secondsLeft, time - 0.5f, 0.05f);
    apply();
    wait();
    EXPECT_NEAR(secondsLeft, time, 0.05f) << "the same time half a second later means that the clock has been stopped";
}

TEST(Mirror, DrawsWeaponsThatPlayersHaveKeptRightAfterARespawn) {
    Mirror mirror({.RandomSeed = 5,
                   .GameMode = game::EGameMode::Deathmatch,
                   .GameSubMode = game::EGameSubMode::DeathmatchChaos,
                   .Scene = game::EScene::DeathmatchDay});
    mirror.original.Get<bots::IAiController>().SetLocalIsEnabled(false);
    mirror.Frames(60);
    Witness copy(mirror.copy.Container());
    mirror.original.Get<players::ICharacterController>().SetHealth(mirror.original.Players().front(), 0);
    for (int frame = 0; copy.counts["return"] == 0 && frame < 600; ++frame) {
        mirror.Frame();
    }
    mirror.Frames(10);
    EXPECT_EQ(copy.counts["weapon in hand"], 1);
}

TEST(Mirror, KeepsRespawnedPlayersAtTheirSpawnPointDespiteOlderStates) {
    Mirror mirror(game::EGameMode::Deathmatch);
    mirror.Frames(60);
    const core::EntityId player = mirror.original.Players().front();
    const auto errorOfCopy = [&] { // metres
        const auto positionIn = [&](bots::HeadlessMatch& match) {
            return match.Get<core::EntitiesContext>().Get<physics::PhysTransform>(player)->Position();
        };
        return positionIn(mirror.copy).distance(positionIn(mirror.original));
    };
    std::optional<float> errorAtRespawn;
    core::Lifetime subscription;
    mirror.copy.Get<players::IPlayerBusSubscriber>().Subscribe<players::PlayerRespawnSignal>(
        subscription, [&] { errorAtRespawn = errorOfCopy(); });
    mirror.original.Get<players::ICharacterController>().SetHealth(player, 0);
    WorldState older;
    for (int frame = 0; !errorAtRespawn && frame < 600; ++frame) {
        older = mirror.original.Get<IWorldStateWriter>().WriteState();
        mirror.Frame();
    }
    mirror.copy.Get<IWorldStateApplicator>().ApplyState(older);
    EXPECT_LT(errorAtRespawn.value(), 0.1f);
    EXPECT_LT(errorOfCopy(), 0.1f);
}

TEST(Mirror, DrawsWeaponsWithTheirAttachmentsAndRoundsAfterAnotherWasDropped) {
    Mirror mirror(game::EGameMode::Deathmatch);
    mirror.original.Get<bots::IAiController>().SetLocalIsEnabled(false);
    mirror.Frames(120);
    for (const core::EntityId player : mirror.original.Players()) {
        mirror.original.Get<players::IPlayerInputHandler>().ProcessInputCommand(
            player, players::EInputCommand::ThrowWeaponAway);
    }
    const auto& weapons = mirror.original.Get<inventory::IWeaponInstancesDatabase>();
    size_t fitted = 0;
    for (int frame = 0; frame < 120; ++frame) {
        mirror.Frame();
        for (const weapons::Weapon& hands : mirror.copy.Get<core::EntitiesContext>().Values<weapons::Weapon>()) {
            const auto& seen = hands.WeaponInstance;
            const auto original = seen ? weapons.TryGet(seen->TargetInstanceId) : nullptr;
            if (original) {
                EXPECT_EQ(seen->Attachments, original->Attachments) << seen->TargetInstanceId.ToText();
                EXPECT_EQ(seen->MagazineAmount, original->MagazineAmount) << seen->TargetInstanceId.ToText();
                fitted += !original->Attachments.empty();
            }
        }
    }
    EXPECT_GT(fitted, 0u);
}

TEST(Mirror, LowersWeaponsThatWereLoweredDuringAReload) {
    Mirror mirror(game::EGameMode::Deathmatch);
    mirror.original.Get<bots::IAiController>().SetLocalIsEnabled(false);
    mirror.Frames(120);
    using enum players::EInputCommand;
    auto& input = mirror.original.Get<players::IPlayerInputHandler>();
    const std::vector<core::EntityId> players = mirror.original.Players();
    const auto press = [&](players::EInputCommand command, std::optional<int32_t> argument = {}) {
        for (const core::EntityId player : players) {
            input.ProcessInputCommand(player, command, argument);
        }
        mirror.Frames(30);
    };
    const auto countAiming = [&] {
        return std::ranges::count_if(players, [&](core::EntityId player) {
            return mirror.copy.Get<core::EntitiesContext>().Get<weapons::Weapon>(player)->WasAiming;
        });
    };
    press(Attack);
    press(Aim, 1);
    EXPECT_GT(countAiming(), 0);
    press(Reload);
    press(Aim, 0);
    mirror.Frames(5 * 60);
    EXPECT_EQ(countAiming(), 0);
}

TEST(Mirror, LowersWeaponsThatWereOnlyRaisedBriefly) {
    using enum players::EInputCommand;
    Mirror mirror(game::EGameMode::Deathmatch);
    mirror.original.Get<bots::IAiController>().SetLocalIsEnabled(false);
    mirror.frameSeconds = 4 * match::StandaloneMatch::FrameSeconds; // so that both reports arrive within one frame
    mirror.Frames(120);
    auto& input = mirror.original.Get<players::IPlayerInputHandler>();
    for (int tap = 0; tap < 4; ++tap) { // each at another moment of the copy's frame
        for (const int32_t isAiming : {1, 0}) {
            for (const core::EntityId player : mirror.original.Players()) {
                input.ProcessInputCommand(player, Aim, isAiming);
            }
            mirror.Frame();
        }
        mirror.Frames(27);
        for (const weapons::Weapon& hands : mirror.copy.Get<core::EntitiesContext>().Values<weapons::Weapon>()) {
            EXPECT_FALSE(hands.WasAiming) << "tap " << tap;
        }
    }
}

TEST(Mirror, RaisesWeaponsEvenIfTheyWereDrawnLaterThanInTheOriginal) {
    using enum players::EInputCommand;
    Mirror mirror(game::EGameMode::Deathmatch);
    mirror.original.Get<bots::IAiController>().SetLocalIsEnabled(false);
    mirror.Frames(120);
    auto& input = mirror.original.Get<players::IPlayerInputHandler>();
    int aiming = 0;
    for (int round = 0; round < 4; ++round) {
        for (const core::EntityId player : mirror.original.Players()) {
            input.ProcessInputCommand(player, ChangeWeapon);
        }
        mirror.Frames(5);
        for (weapons::ArmsContext& arms : mirror.copy.Get<core::EntitiesContext>().Values<weapons::ArmsContext>()) {
            arms.Pause += 0.05f;
        }
        for (int frame = 0; frame < 90; ++frame) {
            mirror.Frame();
            for (const core::EntityId player : mirror.original.Players()) {
                if (input.IsReadyFor(player, Aim)) {
                    input.ProcessInputCommand(player, Aim, 1);
                }
            }
        }
        for (auto&& [player, hands] : mirror.original.Get<core::EntitiesContext>().All<weapons::Weapon>()) {
            EXPECT_EQ(mirror.copy.Get<core::EntitiesContext>().Get<weapons::Weapon>(player)->WasAiming, hands.WasAiming)
                << player.ToText() << " in round " << round;
            aiming += hands.WasAiming;
        }
    }
    EXPECT_GT(aiming, 0);
}

TEST(Mirror, ShowsAbilitiesThatWereUsedBeforeJoining) {
    Mirror mirror(game::EGameMode::Deathmatch);
    mirror.original.Get<bots::IAiController>().SetLocalIsEnabled(false);
    mirror.SkipFrames(60);
    for (const core::EntityId player : mirror.original.Players()) {
        mirror.original.Get<players::ICharacterController>().AddAbilityCharge(player, 100, true);
        mirror.original.Get<players::IPlayerInputHandler>().ProcessInputCommand(
            player, players::EInputCommand::UseActiveAbility);
        mirror.SkipFrames(90);
    }
    mirror.Frame();
    const auto& copy = mirror.copy.Get<core::EntitiesContext>();
    std::set<inventory::EAbilityState> states;
    for (auto&& [id, ability] : mirror.original.Get<core::EntitiesContext>().All<inventory::ActiveAbility>()) {
        SCOPED_TRACE(id.ToText());
        states.insert(ability.State);
        EXPECT_EQ(copy.Get<inventory::ActiveAbility>(id)->State, ability.State);
        EXPECT_NEAR(copy.Get<inventory::ActiveAbility>(id)->StateTimer, ability.StateTimer, 0.1f);
    }
    EXPECT_TRUE(states.contains(inventory::EAbilityState::Active));
    EXPECT_TRUE(states.contains(inventory::EAbilityState::Cooldown));
}

TEST(Mirror, ShowsTheOutfitAndAbilityOfAReplacementPlayer) {
    Mirror mirror(game::EGameMode::Deathmatch);
    mirror.Frames(60);
    const core::EntityId body = mirror.original.Players().front();
    players::PlayerInfo newcomer = mirror.copy.Get<players::IPlayersInfoDatabase>().Get(core::GetPlayerId(body));
    auto& entities = mirror.copy.Get<core::EntitiesContext>();
    std::vector<std::string> figures; // skins that the match reports to its display
    core::Lifetime watching;
    mirror.copy.Get<players::IPlayerBusSubscriber>().Subscribe<players::SkinChangedSignal>(
        watching, [&](const players::SkinChangedSignal& signal) { figures.push_back(signal.SkinId.ToText()); });
    for (const char* ability : {"Hunt", "Berserk"}) {
        newcomer.Name = newcomer.Skin = ability;
        newcomer.LoadoutInfo.ActiveAbility = inventory::AbilityData{inventory::AbilityId(ability), 1};
        mirror.copy.Get<RemoteEventsApplicator>().Enter(newcomer);
        mirror.Frames(60);
        EXPECT_EQ(entities.Get<players::Profile>(body)->Nickname, ability);
        EXPECT_EQ(entities.Get<players::Profile>(body)->Skin, players::SkinId(ability));
        EXPECT_EQ(entities.Get<inventory::ActiveAbility>(body)->Id, inventory::AbilityId(ability));
    }
    EXPECT_EQ(figures, (std::vector<std::string>{"Hunt", "Berserk"}));
}

TEST(Mirror, ShowsJetpackFlightAndStamina) {
    Mirror mirror(game::EGameMode::Deathmatch);
    mirror.original.Get<bots::IAiController>().SetLocalIsEnabled(false);
    mirror.Frames(60);
    const core::EntityId pilot = mirror.original.Players().front();
    auto& input = mirror.original.Get<players::IPlayerInputHandler>();
    const auto seen = [&] { return mirror.copy.Get<players::ICharacterContextDatabase>().Get(pilot)->CurrentState; };

    input.ProcessInputCommand(pilot, players::EInputCommand::SelectKineticAbility, 1);
    mirror.Frames(2);
    input.ProcessInputCommand(pilot, players::EInputCommand::KineticAbilityActivate, {});
    mirror.Frames(5);
    EXPECT_EQ(seen(), players::ECharacterState::JetpackFlying) << "others must see the start at once";
    mirror.Frames(55);
    EXPECT_EQ(seen(), players::ECharacterState::JetpackFlying);
    EXPECT_NEAR(players::GetCharacter(mirror.copy.Get<core::EntitiesContext>(), pilot).Stamina,
                players::GetCharacter(mirror.original.Get<core::EntitiesContext>(), pilot).Stamina, 8);

    input.ProcessInputCommand(pilot, players::EInputCommand::KineticAbilityDeactivate, {});
    mirror.Frames(20);
    EXPECT_EQ(seen(), players::ECharacterState::Falling);
}

TEST(Mirror, ShowsFlightsWithoutInterruptionsAfterTheStaminaWasUsedUp) {
    constexpr int ShortFlight = 40;
    constexpr int LongestFlight = 600; // longer than the stamina lasts
    Mirror mirror(game::EGameMode::Deathmatch);
    mirror.frameSeconds = 1.0f / 144; // here, the copy's stamina is used up first
    mirror.original.Get<bots::IAiController>().SetLocalIsEnabled(false);
    mirror.Frames(60);
    const core::EntityId pilot = mirror.original.Players().front();
    int changes = 0;
    int seen = 0;
    core::Lifetime watching;
    const auto count = [&](bots::HeadlessMatch& match, int& signals) {
        match.Get<players::IPlayerBusSubscriber>().Subscribe<players::PlayerJetpackStateChangeSignal>(
            watching, [&signals](const players::PlayerJetpackStateChangeSignal&) { ++signals; });
    };
    count(mirror.original, changes);
    count(mirror.copy, seen);
    auto& input = mirror.original.Get<players::IPlayerInputHandler>();
    input.ProcessInputCommand(pilot, players::EInputCommand::SelectKineticAbility, 1);
    mirror.Frames(2);
    for (const int frames : {ShortFlight, ShortFlight, LongestFlight, ShortFlight}) {
        input.ProcessInputCommand(pilot, players::EInputCommand::KineticAbilityActivate, {});
        mirror.Frames(frames);
        input.ProcessInputCommand(pilot, players::EInputCommand::KineticAbilityDeactivate, {});
        mirror.Frames(frames == LongestFlight ? 300 : 20);
    }
    EXPECT_EQ(changes, 8);
    EXPECT_EQ(seen, changes);
}

TEST(Mirror, ShowsSprintsOnceAndWithoutDelay) {
    using players::ECharacterState;
    Mirror mirror(game::EGameMode::Deathmatch);
    mirror.isUneven = true;
    mirror.original.Get<bots::IAiController>().SetLocalIsEnabled(false);
    mirror.Frames(60);
    const core::EntityId runner = mirror.original.Players().front();
    auto& input = mirror.original.Get<players::IPlayerInputHandler>();
    constexpr float FreeYaw = 90; // there is no wall ahead
    mirror.original.Get<players::IPlayersSpawner>().PlacePlayerToPosition(
        runner, {-22, 0.1f, -31.7f}, core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, FreeYaw));
    mirror.original.Get<core::EntitiesContext>().Get<players::Body>(runner)->Look = {FreeYaw, 0};
    const auto isSprinting = [runner](bots::HeadlessMatch& match) {
        return match.Get<players::ICharacterContextDatabase>().Get(runner)->CurrentState == ECharacterState::Sprint;
    };
    int starts = 0;
    int framesSeen = 0;
    int wrongFrames = 0;
    for (int frame = 0; frame < 120; ++frame) {
        if (frame == 40) {
            input.ProcessInputCommand(runner, players::EInputCommand::KineticAbilityActivate, {});
        }
        input.ProcessMoveLookInput(runner, {0, 1}, {}, mirror.frameSeconds, mirror.frameSeconds);
        const bool wasSeen = isSprinting(mirror.copy);
        mirror.Frame();
        const bool isSeen = isSprinting(mirror.copy);
        starts += isSeen && !wasSeen;
        framesSeen += isSeen;
        wrongFrames += isSeen != isSprinting(mirror.original);
    }
    EXPECT_EQ(starts, 1);
    EXPECT_GT(framesSeen, 30);
    EXPECT_LT(wrongFrames, 6);
}

TEST(Mirror, ShowsJumpsAsJumpsDespiteIrregularUpdates) {
    Mirror mirror(game::EGameMode::Deathmatch);
    mirror.frameSeconds = 1.0f / 30;
    mirror.isUneven = true;
    mirror.Frames(3 * 60);
    Witness copy(mirror.copy.Container());
    int jumps = 0;
    for (int i = 0; i < 30; ++i) {
        for (const core::EntityId player : mirror.original.Players()) {
            mirror.original.Get<players::IPlayerInputHandler>().ProcessInputCommand(player,
                                                                                    players::EInputCommand::Jump, {});
        }
        mirror.Frames(15);
        for (const auto& context : mirror.copy.Get<players::ICharacterContextDatabase>().Values()) {
            jumps += context.CurrentState == players::ECharacterState::Jumping;
        }
        mirror.Frames(45);
    }
    EXPECT_GT(jumps, 100);
    EXPECT_EQ(copy.counts["flight"], 0);
}

TEST(Mirror, ShowsFastPlayersOnStairsAsRunning) {
    Mirror mirror(game::EGameMode::Deathmatch);
    mirror.original.Get<bots::IAiController>().SetLocalIsEnabled(false);
    mirror.Frames(60);
    const core::EntityId runner = mirror.original.Players().front();
    auto& entities = mirror.original.Get<core::EntitiesContext>();
    constexpr float Yaw = 180; // up the stairs
    for (int run = 0; run < 10; ++run) {
        const core::Vector3 start(-14.9f, 0.6f, 19 + 0.03f * static_cast<float>(run));
        mirror.original.Get<players::IPlayersSpawner>().PlacePlayerToPosition(
            runner, start, core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, Yaw));
        entities.Get<players::Body>(runner)->Look = {Yaw, 0};
        mirror.Frames(30);
        entities.Get<players::Character>(runner)->CurrentModel.MovementSpeed = 95; // with an ability
        int jumps = 0;
        for (int frame = 0; frame < 70; ++frame) {
            mirror.original.Get<players::IPlayerInputHandler>().ProcessMoveLookInput(
                runner, {0, 1}, {}, mirror.frameSeconds, mirror.frameSeconds);
            mirror.Frame();
            jumps += mirror.copy.Get<players::ICharacterContextDatabase>().Get(runner)->CurrentState ==
                     players::ECharacterState::Jumping;
        }
        EXPECT_EQ(jumps, 0) << "run " << run;
        EXPECT_GT(entities.Get<physics::PhysTransform>(runner)->Position().y(), start.y() + 1);
    }
}

TEST(Mirror, RestoresArmourOnlyWhenTheOriginalDoes) {
    Mirror mirror(game::EGameMode::Deathmatch);
    mirror.Frames(60);
    Witness copy(mirror.copy.Container());
    auto& entities = mirror.copy.Get<core::EntitiesContext>();
    for (const core::EntityId player : mirror.copy.Players()) {
        entities.Get<players::Character>(player)->Armor = 1;
        mirror.copy.Get<weapons::IConsumableController>().UseConsumable_Network(player, true);
    }
    mirror.copy.Play(5);
    EXPECT_GT(copy.counts["use of Consumable.Battery"], 0);
    for (const auto& character : entities.Values<players::Character>()) {
        EXPECT_EQ(character.Armor, 1);
    }
}

TEST(Mirror, ShowsTheChosenWeaponEvenIfTheArmsWereBusy) {
    Mirror mirror(game::EGameMode::Deathmatch, 21);
    core::Dictionary<core::EntityId, int> wrong; // frames in a row with the wrong weapon
    int longest = 0;
    for (int frame = 0; frame < 150 * 60 && !mirror.original.IsOver(); ++frame) {
        mirror.Frame();
        for (auto&& [id, hands] : mirror.original.Get<core::EntitiesContext>().All<weapons::Weapon>()) {
            const auto replica = mirror.copy.Get<core::EntitiesContext>().Get<weapons::Weapon>(id);
            int& frames = wrong.GetOrAdd(id);
            frames = !replica || replica->NextWeaponId == hands.NextWeaponId ? 0 : frames + 1;
            longest = std::max(longest, frames);
        }
    }
    EXPECT_LT(longest, 90);
}

TEST(Mirror, ShowsTheWeaponInHandAfterQuickChanges) {
    Mirror mirror(game::EGameMode::Deathmatch);
    mirror.original.Get<bots::IAiController>().SetLocalIsEnabled(false);
    mirror.Frames(120);
    const auto held = [](bots::HeadlessMatch& match, core::EntityId player) {
        const auto weapon = match.Get<core::EntitiesContext>().Get<weapons::Weapon>(player)->WeaponInstance;
        return weapon ? weapon->TargetInstanceId.Id : 0;
    };
    int wrong = 0;
    for (const int framesBetween : {3, 9, 18, 27}) {
        for (const int frames : {framesBetween, 120}) {
            for (const core::EntityId player : mirror.original.Players()) {
                mirror.original.Get<players::IPlayerInputHandler>().ProcessInputCommand(
                    player, players::EInputCommand::ChangeWeapon, {});
            }
            for (int frame = 0; frame < frames; ++frame) {
                mirror.Frame();
                for (const core::EntityId player : mirror.original.Players()) {
                    wrong += held(mirror.original, player) != held(mirror.copy, player);
                }
            }
        }
    }
    EXPECT_LT(wrong, 100) << "frames, of all players together";
}

TEST(Mirror, ShowsReloadsAndChargingOnlyWhileTheyLast) {
    using players::EInputCommand;
    Mirror mirror(game::EGameMode::Deathmatch);
    mirror.original.Get<bots::IAiController>().SetLocalIsEnabled(false);
    mirror.Frames(120);
    auto& entities = mirror.original.Get<core::EntitiesContext>();
    const auto players = mirror.original.Players();
    const core::EntityId player = *std::ranges::find_if(players, [&](core::EntityId id) {
        return entities.Get<weapons::Consumable>(id)->ConsumableId == inventory::ItemsConst::Battery;
    });
    const auto press = [&](EInputCommand command) {
        mirror.original.Get<players::IPlayerInputHandler>().ProcessInputCommand(player, command, {});
    };
    const auto& weapon = *entities.Get<weapons::Weapon>(player);
    if (IsMeleeOrFists(weapon.WeaponInstance.get())) {
        press(EInputCommand::ChangeWeapon);
        mirror.Frames(120);
    }
    const auto stateIn = [&](bots::HeadlessMatch& match) {
        return match.Get<weapons::IArmsContextDatabase>().Get(player)->CurrentState;
    };
    int seen = 0;
    int wrong = 0;
    const auto compare = [&](weapons::EArmsState state, int frames) {
        for (int i = 0; i < frames; ++i) {
            mirror.Frame();
            seen += stateIn(mirror.copy) == state;
            wrong += (stateIn(mirror.copy) == state) != (stateIn(mirror.original) == state);
        }
    };

    // A gun with a long pause after each shot is only reloaded after this pause.
    entities.Get<players::Character>(player)->CurrentModel.RangedPauseAfterFireMultiplier =
        1 / weapon.WeaponInstance->PauseAfterFire();
    weapon.WeaponInstance->MagazineAmount = 1;
    press(EInputCommand::Attack);
    compare(weapons::EArmsState::Reloading, 400);
    EXPECT_GT(std::exchange(seen, 0), 60);
    EXPECT_LT(std::exchange(wrong, 0), 10);

    // Shells that are fired as soon as they are loaded interrupt the reload each time.
    mirror.original.Get<inventory::IInventoryGiveController>().TryGive(player, inventory::ItemsConst::Strip, 1);
    mirror.Frames(120);
    for (bots::HeadlessMatch* match : {&mirror.original, &mirror.copy}) {
        inventory::WeaponInstance& gun =
            *match->Get<core::EntitiesContext>().Get<weapons::Weapon>(player)->WeaponInstance;
        gun.MagazineAmount = 0;
        gun.MagazineStorage = 10;
    }
    press(EInputCommand::Reload);
    for (int shell = 0; shell < 5; ++shell) {
        for (int patience = 200; weapon.WeaponInstance->MagazineAmount == 0 && patience > 0; --patience) {
            compare(weapons::EArmsState::Reloading, 1);
        }
        press(EInputCommand::Attack);
        compare(weapons::EArmsState::Reloading, 5);
    }
    EXPECT_GT(std::exchange(seen, 0), 60);
    EXPECT_LT(std::exchange(wrong, 0), 30);

    for (bots::HeadlessMatch* match : {&mirror.original, &mirror.copy}) {
        auto& battery = *match->Get<core::EntitiesContext>().Get<weapons::Consumable>(player);
        battery.Quantity = battery.MaxUsesCount = battery.CurrentUsesCount = 1;
    }
    entities.Get<players::Character>(player)->CurrentModel.ArmorMaximum = 100;
    press(EInputCommand::UseConsumable);
    compare(weapons::EArmsState::UseConsumable, 60);
    press(EInputCommand::UseConsumable); // cancels it
    compare(weapons::EArmsState::UseConsumable, 60);
    EXPECT_GT(seen, 20);
    EXPECT_LT(wrong, 10);
}

TEST(Mirror, RemovesLootThatWasPickedUpWhileTheConnectionWasLost) {
    Mirror mirror(game::EGameMode::Deathmatch);
    const core::EntityId taken(1'000);
    const core::EntityId left(2'000);
    for (const core::EntityId loot : {taken, left}) {
        mirror.original.Get<inventory::IItemLootSpawner>().Spawn(loot, inventory::ItemsConst::UniversalAmmunition,
                                                                 {0, -100, 0}, core::EntityId::Null, false);
    }
    mirror.Frames(60);
    auto& entities = mirror.copy.Get<core::EntitiesContext>();
    ASSERT_TRUE(entities.Has<inventory::ItemLoot>(taken));
    mirror.original.Get<inventory::IItemLootSpawner>().Destroy(taken);
    mirror.copy.Get<IWorldStateApplicator>().ApplyFirstState(mirror.original.Get<IWorldStateWriter>().WriteFullState());
    EXPECT_FALSE(entities.Has<inventory::ItemLoot>(taken));
    EXPECT_TRUE(entities.Has<inventory::ItemLoot>(left));
}

TEST(Mirror, AnnouncesEachFindOfAmmunitionEvenIfThereAreSeveralInOneFrame) {
    using Found = std::unordered_map<core::EntityId, std::pair<int, int32_t>>; // number of finds and sum of rounds
    Mirror mirror(game::EGameMode::Deathmatch);
    mirror.original.Get<bots::IAiController>().SetLocalIsEnabled(false);
    mirror.Frames(60);
    std::vector<core::EntityId> shooters; // players with a gun in their hands; others get ammunition for their next one
    for (const core::EntityId player : mirror.original.Players()) {
        const int32_t added = mirror.original.Get<weapons::IPlayerWeaponHelper>().TryAddAmmoInStorage(
            player, weapons::EWeaponRequest::Current, -1000, false); // makes room
        if (added < 0) {
            shooters.push_back(player);
        }
    }
    mirror.Frames(5);
    core::Lifetime watching;
    const auto watch = [&](bots::HeadlessMatch& match, Found& found) {
        match.Get<players::IPlayerBusSubscriber>().Subscribe<inventory::ItemLootPickUpSignal>(
            watching, [&](const auto& signal) {
                auto& [finds, rounds] = found[signal.PlayerId];
                ++finds;
                rounds += signal.Amount;
            });
    };
    Found original;
    Found copy;
    watch(mirror.original, original);
    watch(mirror.copy, copy);
    for (const core::EntityId player : shooters) {
        for (int pack = 0; pack < 2; ++pack) {
            mirror.original.Get<inventory::IInventoryGiveController>().TryGive(
                player, inventory::ItemsConst::UniversalAmmunition, 90);
        }
    }
    mirror.Frames(5);
    EXPECT_GT(original.size(), 1u);
    EXPECT_EQ(copy, original);
}

TEST(Mirror, ShowsBombExplosionsUnlessTheyHappenedBeforeJoining) {
    for (const bool isLate : {false, true}) {
        Mirror mirror(game::EGameMode::Gunfight);
        Witness copy(mirror.copy.Container());
        const auto play = [&](int frames) { isLate ? mirror.SkipFrames(frames) : mirror.Frames(frames); };
        play(60);
        mirror.original.Get<match::IGameplayFsm>().Switch(match::EGameplayState::Custom1);
        play(20);
        mirror.Frames(20);
        EXPECT_EQ(mirror.copy.Get<match::IGameplayFsm>().CurrentState(), match::EGameplayState::Custom1);
        EXPECT_EQ(copy.counts["explosion"] == 0, isLate);
    }
}

INSTANTIATE_TEST_SUITE_P(Modes, MirrorOfMode,
                         testing::Values(game::EGameMode::Deathmatch, game::EGameMode::SoloDeathmatch,
                                         game::EGameMode::Domination, game::EGameMode::Gunfight),
                         [](const auto& mode) { return core::EnumName(mode.param); });

} // namespace
