/*
 * Checks that the maps can be played: floors can be reached, points have room, teams start out of
 * each other's sight, and dropped loot can be picked up. Questions of shape go to MapWalk and
 * MapWorld, which are built from the same pieces as the map. The loot test also runs a match with
 * a walking player. Tests of EveryMap run once for each battle map, while those called Arena or
 * Depot check places known by their coordinates.
 */
#include "MapWalk.h"
#include "bots/Walker.h"
#include "content/maps/Arena.h"
#include "content/maps/Depot.h"
#include "content/maps/Maps.h"
#include "core/config/DataFolder.h"
#include "core/ids/IdGenerator.h"
#include "core/text/Languages.h"
#include "inventory/ItemsConst.h"
#include "inventory/Loot.h"
#include "match/modes/Dominance.h"

#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <map>

namespace content {

namespace {

const Map& MapNamed(const std::string& name) {
    // The name must be that of an existing map, since the result of the search is dereferenced at
    // once.
    return *std::ranges::find(Maps(), name, &Map::Name);
}

class EveryMap : public testing::TestWithParam<std::string> {
protected:
    const Map& map = MapNamed(GetParam());
};

/// Whether the map is for battles, not for the tutorial.
bool IsForBattles(const Map& map) {
    // The mode of the first scene decides, so a map needs at least one scene.
    return map.Scenes.front().first != game::EGameMode::Tutorial;
}

std::vector<std::string> BattleMaps() {
    std::vector<std::string> names;
    for (const Map& map : Maps()) {
        if (IsForBattles(map)) {
            names.push_back(map.Name);
        }
    }
    return names;
}
// The parameter is the map's name, which also ends the name of each test, so a failure shows its
// map.
INSTANTIATE_TEST_SUITE_P(Content, EveryMap, testing::ValuesIn(BattleMaps()),
                         [](const auto& info) { return info.param; });

} // namespace

TEST(Maps, HaveSceneryAndNames) {
    for (const Map& map : Maps()) {
        SCOPED_TRACE(map.Name);
        EXPECT_TRUE(std::filesystem::exists(core::DataPath("Configs/Scenery/" + map.Name + ".json")))
            << "lacks its looks in data/Configs/Scenery";
        EXPECT_TRUE(!IsForBattles(map) || core::Languages::Shared().Has("MapName." + map.Name))
            << "lacks a name in data/Languages";
    }
}

TEST_P(EveryMap, HasNoOverlappingPieces) {
    const auto& pieces = map.Pieces;
    for (size_t i = 0; i < pieces.size(); ++i) {
        // Starts after i, so that each pair is compared once and no piece with itself.
        for (size_t j = i + 1; j < pieces.size(); ++j) {
            const Piece& a = pieces[i];
            const Piece& b = pieces[j];
            if (a.PitchDeg != 0 || b.PitchDeg != 0) {
                continue; // ramps end inside the floor
            }
            // The gap between two boxes along each axis, negative where they overlap. They
            // intersect only if all three are negative, so the largest decides: gaps of -1, 0 and
            // -2 mean that the boxes touch, which is allowed.
            const core::Vector3 between = (a.Center - b.Center).absolute() - (a.Size + b.Size) * 0.5f;
            EXPECT_GT(between[between.maxAxis()], -0.01f) << a.Name << " and " << b.Name;
        }
    }
}

TEST(Arena, AllLevelsAreReachableOnFoot) {
    const MapWalk walk(MapNamed(Arena::Name));
    const std::map<std::string, core::Vector3> places{
        {"the pit", {0, -1.2f, 0}},          {"the west gallery", {-20, 3, -1}}, {"the east gallery", {20, 3, 1}},
        {"the bridge", {0, 3, 0}},           {"Alpha's perch", {-20, 5, -15}},   {"Bravo's perch", {20, 5, 15}},
        {"the west underpass", {-20, 0, 0}}, {"the plank", {6, 0, -18}},         {"Bravo's base", {0, 0, 33}}};
    for (const auto& [name, place] : places) {
        EXPECT_TRUE(walk.Reaches(place)) << name;
    }
    // The walk refuses ground that isn't above the water level, so the floor of the pool must not
    // be among its places.
    EXPECT_FALSE(walk.Reaches({4, -3, -18})) << "the pool is out of reach";
}

TEST(Depot, BothFloorsAreReachableOnFoot) {
    const MapWalk walk(MapNamed(Depot::Name));
    const std::map<std::string, core::Vector3> places{
        {"the hall", {0, 0, 0}},     {"the catwalk", {-5, 3, 0}},        {"the platform", {2.2f, 3, 2.2f}},
        {"the office", {5, 3, -12}}, {"the west gallery", {-10, 3, -8}}, {"the east gallery", {10, 3, 8}},
        {"the store", {-13, 0, 8}},  {"Bravo's dock", {0, 0, 22}}};
    for (const auto& [name, place] : places) {
        EXPECT_TRUE(walk.Reaches(place)) << name;
    }
}

// A player in the water is moved ten metres towards the map's centre, onto the highest ground there.
TEST(Arena, ReturnsSwimmersToDryGround) {
    MapWorld world(Arena::Pieces());
    for (float x = 2.5f; x < 10; x += 0.5f) {
        for (float z = -21.5f; z < -15; z += 0.5f) {
            const core::Vector3 swimmer(x, Arena::WaterLevel - 0.1f, z);
            // The centre is the origin, so the direction from it to the swimmer is taken ten times
            // and subtracted. A swimmer at x 6 and z -18 gets to about x 2.8 and z -8.5. The ray
            // then starts high up, to find the topmost ground.
            const core::Vector3 above = swimmer - swimmer.normalized() * 10 + core::Vector3(0, Arena::HighestHeight, 0);
            const auto shore = world.Hit(above, above - core::Vector3(0, 100, 0));
            ASSERT_TRUE(shore);
            EXPECT_GT(shore->y(), Arena::WaterLevel);
            // Below 4 metres allows the floor and the galleries at 3, but not the perches at 5.
            EXPECT_LT(shore->y(), 4) << x << " " << z;
        }
    }
}

TEST_P(EveryMap, HasOnlyReachablePointsWithRoomForAPlayer) {
    MapWalk walk(map);
    const game::GameSceneConfigData& record = map.Points;
    std::vector<core::Vector3> places;
    const auto add = [&](const std::vector<game::SpawnPointInfo>& points) {
        for (const game::SpawnPointInfo& point : points) {
            places.push_back(point.Position());
        }
    };
    // Both tables sort their points by team, so one loop serves them.
    for (const auto* table : {&record.TeamSpawnPoints, &record.SniperPoints}) {
        for (const auto& [team, points] : *table) {
            add(points);
        }
    }
    add(record.InterestSpawnPoints);
    add(record.FlagSpawnPoints);
    for (const auto& loot : record.ItemLootPointDatas) {
        places.push_back(loot.Position);
    }
    for (const core::Vector3& place : places) {
        // Looks for ground half a metre up and down. A point slightly off is then reported with
        // its error by the next check, instead of as having no ground at all.
        const auto ground = walk.world.Hit(place + core::Vector3(0, 0.5f, 0), place - core::Vector3(0, 0.5f, 0));
        ASSERT_TRUE(ground) << place.x() << " " << place.y() << " " << place.z();
        EXPECT_NEAR(ground->y(), place.y(), 0.02f) << place.x() << " " << place.z();
        EXPECT_TRUE(walk.world.HasRoom(*ground)) << place.x() << " " << place.z();
        EXPECT_TRUE(walk.Reaches(place)) << place.x() << " " << place.y() << " " << place.z();
    }
}

TEST_P(EveryMap, KeepsThePaintOfCapturePointsFree) {
    for (const game::CapturePointData& point : map.Points.CapturePoints) {
        const core::Vector3 size(2 * match::AreaReach, 2, 2 * match::AreaReach);
        // The free space begins a centimetre above the point, so the floor on which it is painted
        // doesn't count. For a point at height 0 it reaches from 0.01 to 2.01.
        const core::Vector3 above = point.SpawnPointInfo.Position() + core::Vector3(0, size.y() / 2 + 0.01f, 0);
        for (const Piece& piece : map.Pieces) {
            const core::Vector3 between = (piece.Center - above).absolute() - (piece.Size + size) * 0.5f;
            EXPECT_GT(between[between.maxAxis()], 0) << piece.Name << " and " << point.Name;
        }
    }
}

// Dead players drop up to 14 small items around them, and their weapon.
TEST_P(EveryMap, KeepsTheLootOfDeadPlayersApartAndWithinReach) {
    // The map must have a Deathmatch scene, as the loot is dropped in a running match of that
    // mode.
    const auto scene =
        std::ranges::find(map.Scenes, game::EGameMode::Deathmatch, &decltype(map.Scenes)::value_type::first);
    bots::Walker player(60, scene->second);
    auto& spawner = player.Get<inventory::IItemLootSpawner>();
    auto& entities = player.Get<core::EntitiesContext>();
    const MapWalk walk(map);
    std::vector<core::Vector3> deaths = walk.Places();
    // Lifts every other place by three metres, so that deaths on the ground and in the air are
    // both tried.
    for (size_t i = 0; i < deaths.size(); i += 2) {
        deaths[i] += core::Vector3(0, 3, 0); // in flight
    }
    for (const Piece& piece : map.Pieces) {
        if (piece.Kind == Surface::Cover) {
            deaths.push_back(piece.Center + core::Vector3(0, piece.Size.y() / 2, 0)); // on crates, containers and rails
        }
    }
    // Tries one place in 37. The number is odd, so raised and unraised places take turns, and it
    // shares no factor with 15, so the remainders below go through all the counts from 0 to 14.
    constexpr size_t Stride = 37;
    for (size_t death = 0; death < deaths.size(); death += Stride) {
        SCOPED_TRACE(core::Format("{0} {1} {2}", deaths[death].x(), deaths[death].y(), deaths[death].z()));
        player.Get<players::IPlayersSpawner>().PlacePlayerToPosition(player.id, deaths[death], {});
        std::vector<std::pair<core::EntityId, game::ItemId>> small;
        // The index also sets the number of items: place 37 gets 7, place 74 gets 14 and place 111
        // gets 6.
        for (size_t i = 0; i < death % 15; ++i) {
            small.emplace_back(player.Get<core::IIdGenerator>().GetEntityId(), inventory::ItemsConst::BronzeKeyItemId);
        }
        spawner.SpawnInCircle(small, deaths[death], player.id, true);
        spawner.SpawnWeaponLoot(player.Get<core::IIdGenerator>().GetEntityId(), inventory::ItemsConst::Spearhead,
                                deaths[death], {}, player.id, true);
        std::vector<core::EntityId> loot;
        for (auto&& [id, item] : entities.All<inventory::ItemLoot>()) {
            const core::Vector3 place = entities.Get<physics::PhysTransform>(id)->Position();
            EXPECT_TRUE(walk.Reaches(place)) << place.x() << " " << place.y() << " " << place.z();
            // Each item is compared with those before it in the list, which covers each pair once.
            for (const core::EntityId other : loot) {
                EXPECT_GT(entities.Get<physics::PhysTransform>(other)->Position().distance(place), 0.3f);
            }
            loot.push_back(id);
        }
        // Happens when the index leaves 1 after division by 15, for the first time at 481. With a
        // single key it is clear which item the player must fetch.
        if (small.size() == 1) {
            player.Play(1); // until players may pick up what they have dropped
            // The player starts from Alpha's spawn point, so the key has to be reached by a real
            // walk.
            player.Place(map.Points.TeamSpawnPoints.At(game::EPlayerTeam::Alpha).front().Position(), 0);
            player.GoTo(entities.Get<physics::PhysTransform>(small.front().first)->Position());
            EXPECT_FALSE(entities.Has<inventory::ItemLoot>(small.front().first)) << "nobody can pick up the key";
        }
        // Clears the map for the next death, whose items would otherwise be measured against
        // these.
        std::ranges::for_each(loot, [&](core::EntityId id) { spawner.Destroy(id); });
    }
}

TEST_P(EveryMap, SpawnsTeamsFacingTheFightAndOutOfEachOthersSight) {
    const MapWorld world(map.Pieces);
    const game::GameSceneConfigData& record = map.Points;
    // Metres of open view that each Alpha player must have straight ahead. Depot asks for less.
    const float freeSight = GetParam() == Depot::Name ? 5 : 12;
    const core::Vector3 eyes(0, 1.6f, 0);
    const auto& alpha = record.TeamSpawnPoints.At(game::EPlayerTeam::Alpha);
    const auto& bravo = record.TeamSpawnPoints.At(game::EPlayerTeam::Bravo);
    ASSERT_GE(alpha.size(), 5u);
    // Must hold before the loop, which uses Alpha's index for Bravo's points too.
    ASSERT_EQ(alpha.size(), bravo.size());
    for (size_t i = 0; i < alpha.size(); ++i) {
        // Above 0.5 means less than 60 degrees away from the z axis. Bravo must look the opposite
        // way.
        EXPECT_GT(alpha[i].Forward().z(), 0.5f) << i;
        EXPECT_LT(bravo[i].Forward().z(), -0.5f) << i;
        EXPECT_FALSE(world.Hit(alpha[i].Position() + eyes, alpha[i].Position() + eyes + alpha[i].Forward() * freeSight))
            << i << " looks at a wall";
        for (const game::SpawnPointInfo& enemy : bravo) {
            // Here a hit is wanted: something solid must stand between the eyes of each pair of
            // enemies. In the check before, a hit was the failure.
            EXPECT_TRUE(world.Hit(alpha[i].Position() + eyes, enemy.Position() + eyes)) << i;
        }
        // Bravo's snipers must not see Alpha's spawn points either.
        for (const game::SpawnPointInfo& sniper : record.SniperPoints.At(game::EPlayerTeam::Bravo)) {
            EXPECT_TRUE(world.Hit(alpha[i].Position() + eyes, sniper.Position() + eyes)) << i;
        }
    }
}

} // namespace content
