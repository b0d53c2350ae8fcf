/*
 * Checks the life of a player from spawning to removal, and the choice of spawn points, loot and
 * trigger listeners. Tests of a running match build a Lobby and move it on with Play, so an
 * expectation about a signal, a delay or a collision follows a Play call. Tests of the spawn point
 * providers need no match: they give a provider a Map of hand-made points and read the positions
 * it returns.
 */
#include "core/math/QuaternionUtility.h"
#include "inventory/items/ItemDatabases.h"
#include "match/GameplaySignals.h"
#include "match/MatchHost.h"
#include "match/MatchRules.h"
#include "physics/TestWorld.h"
#include "players/bodies/PlayerCollisions.h"
#include "players/movement/PlayerRigidbody.h"
#include "players/respawn/SpawnPoints.h"

#include <gmock/gmock.h>

using namespace players;
using core::EntityId;
using match::MatchHost;
using testing::ElementsAre;

namespace {

/// A match whose players do nothing. Tests can add more players.
struct Lobby : MatchHost {
    // Playing a moment first gets the match's own players enabled, so a test that subscribes to
    // PlayerEnableSignal later hears only of players it adds itself.
    Lobby() { Play(0.1f); }

    IPlayersManager& Manager() { return Get<IPlayersManager>(); }
    IPlayerBusSubscriber& Bus() { return Get<IPlayerBusSubscriber>(); }
    core::EntitiesContext& Entities() { return Get<core::EntitiesContext>(); }
    EntityId Join(int32_t id, const core::Quaternion& rotation = core::Quaternion(0, 0, 0, 1)) {
        return Get<IPlayersSpawner>().Spawn(
            {.Id = id, .Type = EPlayerType::Remote, .Team = EPlayerTeam::Alpha, .Skin = "Player"}, {0, 0, -33},
            rotation);
    }
};

} // namespace

// Spawning leaves a player disabled until the next update. Of 21, 22, 23 and 24, that update
// signals only 21 and 24: 23 is removed before it, and the listener disables 22 while 21 is being
// handled. Player 30, added during the same update, has to wait for the following one.
TEST(Players, AreEnabledInTheFirstUpdateAfterTheyAreAdded) {
    Lobby lobby;
    std::vector<int> enabled;
    core::Lifetime lifetime;
    lobby.Bus().Subscribe<PlayerEnableSignal>(lifetime, [&](const PlayerEnableSignal& signal) {
        // The signal comes before the flag changes, so listeners still see the player as disabled.
        EXPECT_FALSE(signal.Player.Enabled);
        enabled.push_back(signal.Player.Id.Value);
        if (signal.Player.Id == 21) {
            // Listeners may add and disable players.
            lobby.Join(30);
            for (auto [id, player] : lobby.Entities().All<Player>()) {
                if (player.Id == 22) {
                    lobby.Manager().Disable(id);
                    break;
                }
            }
        }
    });
    const EntityId first = lobby.Join(21);
    lobby.Join(22);
    lobby.Manager().Remove(lobby.Join(23));
    lobby.Join(24);
    EXPECT_FALSE(lobby.Entities().Get<Player>(first)->Enabled);
    lobby.Play(0.01f);
    EXPECT_THAT(enabled, ElementsAre(21, 24));
    EXPECT_TRUE(lobby.Entities().Get<Player>(first)->Enabled);
    lobby.Play(0.01f);
    EXPECT_THAT(enabled, ElementsAre(21, 24, 30));
}

TEST(Players, KeepOnlyTheirProfileAndStatisticsAfterRemoval) {
    Lobby lobby;
    // Counted before joining, because the match's own bodies have transforms too: removal must
    // bring the count back to this number, not to zero.
    const size_t before = lobby.Entities().Count<physics::PhysTransform>();
    const EntityId id = lobby.Join(21);
    lobby.Play(0.1f);
    lobby.Manager().Remove(id);
    EXPECT_EQ(lobby.Entities().GetValues(id).size(), 2u) << "the profile and the statistics are kept";
    EXPECT_FALSE(lobby.Entities().Has<Player>(id));
    // Removing the same id again must change nothing, although the entity still exists with its
    // two values.
    lobby.Manager().Remove(id);
    EXPECT_EQ(lobby.Entities().Count<physics::PhysTransform>(), before);
    lobby.Play(0.1f);
}

TEST(Players, LookStraightAheadAfterSpawning) {
    Lobby lobby;
    const EntityId id = lobby.Join(21, core::QuaternionUtility::RotationYawPitchRollDeg({30, 250, 10}));
    const auto body = lobby.Entities().Get<Body>(id);
    // Of the angles {30, 250, 10} only the turn of 250 degrees survives, as Look.x. The 30 is
    // dropped, so Look.y is exactly 0. The direction's x is then about sin(250 degrees) = -0.94,
    // below the limit of -0.9.
    EXPECT_NEAR(body->Look.x, 250, 0.1f);
    EXPECT_EQ(body->Look.y, 0);
    EXPECT_LT(GetLookDirection(*body).x(), -0.9f);
}

TEST(PlayersInfo, AddKeepsAnExistingRecordButSetReplacesIt) {
    Lobby lobby;
    auto& infos = lobby.Get<IPlayersInfoDatabase>();
    const size_t players = infos.Values().size();
    infos.Add(1, {.Id = 1, .Name = "Impostor"});
    EXPECT_EQ(infos.Get(1).Name, "Ada");
    infos.Set(1, {.Id = 1, .Name = "Adele"});
    EXPECT_EQ(infos.Get(1).Name, "Adele");
    // For an unknown id, Get answers with a record whose Id is -1, while Set throws instead of
    // adding a record.
    EXPECT_EQ(infos.Get(99).Id, -1);
    EXPECT_THROW(infos.Set(99, {}), core::KeyNotFoundError);
    EXPECT_EQ(infos.Values().size(), players);
}

TEST(Players, DontRespawnAfterTheMatchHasEnded) {
    Lobby lobby;
    lobby.Get<match::MatchRules>().Common.WaitForRespawn = 5;
    lobby.Get<ICharacterController>().SetHealth(lobby.Players()[0], 0);
    lobby.Play(1);
    // One of the 5 seconds has passed. The 6 seconds played after the end of the match exceed the
    // 4 that remain, so a countdown that went on would bring the player back.
    EXPECT_NEAR(lobby.Of<Character>(0).RespawnDelay, 4, 0.05f);
    lobby.Get<match::IGameplayBus>().Fire(match::GameOverSignal{});
    lobby.Play(6);
    EXPECT_TRUE(IsDead(lobby.Of<Character>(0)));
}

namespace {

struct Map {
    explicit Map(game::GameSceneConfigData points) {
        context.SetContextConfigData(std::make_shared<const game::GameSceneConfigData>(std::move(points)));
    }
    game::GameSceneConfigDataContext context;
    core::RandomProvider random;
};

game::GameSceneConfigData ThreePoints() {
    game::GameSceneConfigData map;
    for (const float x : {0.0f, 10.0f, 20.0f}) {
        map.PlayerSpawnPoints.emplace_back(core::Vector3(x, 0, 0));
        map.TeamSpawnPoints.GetOrAdd(EPlayerTeam::Alpha).emplace_back(core::Vector3(x, 0, 5));
    }
    return map;
}

// The sum of x and z identifies a point and its list: with ThreePoints, 0, 10 and 20 are the
// points without a team, and 5, 15 and 25 are those of Alpha, which lie at z = 5.
template <class Provider>
std::vector<float> Next(Provider& provider, EPlayerTeam team, int count) {
    std::vector<float> positions;
    for (int i = 0; i < count; ++i) {
        const core::Vector3 position = provider.GetNextSpawnPoints(team).Position();
        positions.push_back(position.x() + position.z());
    }
    return positions;
}

} // namespace

TEST(SpawnPoints, AreUsedInTurnByEachTeam) {
    Map map(ThreePoints());
    SpawnPointsTeamProvider provider(map.context, map.random);
    provider.SetShufflePoints(false);
    // The fourth request wraps round to the first point. Bravo still starts at the beginning of
    // its list, so Alpha's requests don't use up its turns.
    EXPECT_THAT(Next(provider, EPlayerTeam::Alpha, 4), ElementsAre(5, 15, 25, 5));
    EXPECT_THAT(Next(provider, EPlayerTeam::Bravo, 2), ElementsAre(0, 10))
        << "a team without points of its own uses those for players without a team";

    // Shuffling is on unless switched off. The order is then unknown, but three requests must
    // still return each of the three points once.
    SpawnPointsTeamProvider shuffled(map.context, map.random);
    EXPECT_THAT(Next(shuffled, EPlayerTeam::Alpha, 3), testing::UnorderedElementsAre(5, 15, 25));
}

TEST(SpawnPoints, AreFarFromOtherPlayersInSoloDeathmatch) {
    Map map(ThreePoints());
    core::EntitiesContext entities;
    SoloDeathmatchSpawnPointsProvider provider(map.context, map.random, entities);
    provider.SetShufflePoints(false);
    EXPECT_THAT(Next(provider, EPlayerTeam::Alpha, 2), ElementsAre(5, 15))
        << "points are used in turn before the match starts";
    provider.OnGameStart({});
    EXPECT_THAT(Next(provider, EPlayerTeam::Alpha, 2), ElementsAre(5, 5))
        << "without other players, the first point is used";

    physics::TestWorld world;
    const auto stand = [&](int32_t id, float x) {
        entities.Add(id, std::make_shared<Player>(Player{.Id = id, .EntityId = id, .Enabled = true}));
        entities.Add(id, world.Add({.position = {x, 0, 5}}));
    };
    stand(1, -2);
    // The points are 2, 12 and 22 away from the player at -2, so the last one wins.
    EXPECT_THAT(Next(provider, EPlayerTeam::Alpha, 1), ElementsAre(25));
    stand(2, 21);
    // The distance to the nearest player decides: it is 2, 11 and 1 for the three points, so the
    // middle one wins. The sum of the distances is 23 for each point and couldn't decide.
    EXPECT_THAT(Next(provider, EPlayerTeam::Alpha, 1), ElementsAre(15));
}

TEST(LootPoints, PickItemsAccordingToTheirChances) {
    const std::vector<game::ItemSpawnChance> chances = {{game::ItemId("A"), 30}, {game::ItemId("B"), 30}};
    struct Roll {
        float roll;
        const char* item;
    };
    // Chances are percentages added up along the list: A takes rolls up to 0.30, and B those from
    // there to 0.60. The rolls lie close to these borders.
    for (const Roll& roll : {Roll{0, "A"}, Roll{0.29f, "A"}, Roll{0.31f, "B"}, Roll{0.59f, "B"}}) {
        const game::ItemId* item = SpawnPointsLootProvider::Pick(chances, roll.roll);
        ASSERT_TRUE(item) << roll.roll;
        EXPECT_EQ(item->ToText(), roll.item) << roll.roll;
    }
    EXPECT_FALSE(SpawnPointsLootProvider::Pick({}, 0));

    std::vector<inventory::WeaponItem> rows(2);
    rows[0].ParentId = game::ItemId("A");
    rows[0].IsEnabled = true;
    rows[1].ParentId = game::ItemId("Off");
    const inventory::InventoryItemsDatabase<inventory::WeaponItem> weapons(rows);
    game::GameSceneConfigData data;
    // Only A has an enabled row. Off keeps the default IsEnabled, NoWeapon has no row, and the
    // point added after the loop has no items, so one of the four points remains.
    for (const char* item : {"Off", "NoWeapon", "A"}) {
        data.ItemLootPointDatas.push_back({{1, 2, 3}, {{game::ItemId(item), 10}}});
    }
    data.ItemLootPointDatas.push_back({});
    Map map(std::move(data));
    const auto loot = SpawnPointsLootProvider(map.context, weapons, map.random).GetRandomPoints();
    ASSERT_EQ(loot.size(), 1u);
    EXPECT_EQ(loot[0].ItemId.ToText(), "A");
}

// The handler goes through the listeners in list order, skipping those of another type, until one
// returns true. So area is passed over, passer is told but declines, taker accepts, and late isn't
// told.
TEST(Interactables, NotifyMatchingListenersUntilOneHandlesThem) {
    struct Taker final : IPlayerTriggerWithInteractableListener {
        explicit Taker(EInteractableType type, bool takes) : type(type), takes(takes) {}
        EInteractableType InteractableType() const override { return type; }
        bool OnInteractableTriggerEnter(EntityId player, EntityId, physics::APhysCollisionObject&) override {
            entered.push_back(player);
            return takes;
        }
        bool OnInteractableTriggerExit(EntityId, EntityId, physics::APhysCollisionObject&) override {
            ++exits;
            return takes;
        }
        EInteractableType type;
        bool takes;
        std::vector<EntityId> entered;
        int exits = 0;
    } area(EInteractableType::PickUpArea, true), passer(EInteractableType::Loot, false),
        taker(EInteractableType::Loot, true), late(EInteractableType::Loot, true);

    Lobby lobby;
    PlayerCollisionHandler handler(core::List<IPlayerCollisionWithInteractableListener>(),
                                   core::List<IPlayerTriggerWithInteractableListener>({&area, &passer, &taker, &late}),
                                   lobby.Entities());
    const EntityId player = lobby.Join(21);
    PlayerCollisionController controller(player, *lobby.Entities().Get<physics::PhysTransform>(player), handler);

    auto& creator = lobby.Get<physics::IPhysCreator>();
    for (const int32_t id : {1001, 1002}) { // the second has no Interactable component
        creator.CreatePhysObject("Loot", id)[0]->SetPosition({0, 0, -33});
    }
    // A default Interactable counts as Loot here, since the Loot listeners are the ones told.
    // Object 1002 lies at the same place, where Join puts the player, but must be ignored, so
    // passer and taker are each told once.
    lobby.Entities().Add(1001, std::make_shared<Interactable>());
    lobby.Play(0.1f);
    EXPECT_THAT(taker.entered, ElementsAre(player));
    EXPECT_EQ(passer.entered.size(), 1u);
    EXPECT_TRUE(area.entered.empty() && late.entered.empty());

    // Into the air, because the game only notices that players have left while something moves.
    lobby.Get<IPlayerRigidbodyController>().Teleport(player, {10, 5, -33}, core::Quaternion(0, 0, 0, 1));
    lobby.Play(0.1f);
    EXPECT_EQ(taker.exits, 1);
}
