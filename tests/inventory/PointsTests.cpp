/*
 * Checks how points are handed out: in turn, at random, by distance or by team. The providers are
 * built on a context and read the points from the map loaded there, so a test can load another map
 * and keep using the same provider. Points lie on the x axis, so one number is enough to identify
 * each of them.
 */
#include "inventory/PointsOfInterest.h"
#include "inventory/SpawnPointProviders.h"

#include <gmock/gmock.h>

#include <set>

using game::EPlayerTeam;
using testing::ElementsAre;

namespace inventory {

namespace {

using Points = std::vector<game::SpawnPointInfo>;

Points At(std::initializer_list<float> positions) {
    Points points;
    for (const float x : positions) {
        points.emplace_back(core::Vector3(x, 0, 0));
    }
    return points;
}

// Holds what the providers are built on. Declare it before them, so that it outlives them. Each
// load replaces all points of the previous map.
struct Map {
    void Load(game::GameSceneConfigData points) {
        context.SetContextConfigData(std::make_shared<const game::GameSceneConfigData>(std::move(points)));
    }
    game::GameSceneConfigDataContext context;
    core::RandomProvider random;
};

// Gives -1 for a missing point, a position that no test uses.
float PlaceOf(const ISpawnPointInfo* point) {
    return point ? point->Position().x() : -1;
}

} // namespace

TEST(PointsCollection, ReturnsItemsInTurnOrAtRandom) {
    Map map;
    PointsCollection<int> points(map.random, {1, 2, 3});
    EXPECT_EQ(points.GetNextAround(), 1);
    // New items restart the turn: one item was already taken, but 4 comes next and not 5.
    points.Set({4, 5});
    // Braces evaluate their elements from left to right, so the three calls happen in the order
    // shown.
    EXPECT_THAT((std::array{points.GetNextAround(), points.GetNextAround(), points.GetNextAround()}),
                ElementsAre(4, 5, 4));
    std::set<int> drawn;
    for (int i = 0; i < 50; ++i) {
        drawn.insert(points.GetRandom());
    }
    EXPECT_THAT(drawn, ElementsAre(4, 5));
    EXPECT_EQ(points.GetNextAround(), 5) << "random picks don't affect the order";

    const int32_t draws = map.random.CallsCountDebug();
    points.Shuffle();
    PointsCollection<int>(map.random, {}).Shuffle();
    // Shuffling two items and shuffling none may take exactly two random numbers together.
    EXPECT_EQ(map.random.CallsCountDebug(), draws + 2);
}

TEST(PointsOfInterest, AreVisitedInTurnOnTheCurrentMap) {
    Map map;
    PointsOfInterestProvider provider(map.context);
    EXPECT_EQ(provider.GetNext(), nullptr);
    map.Load({.InterestSpawnPoints = At({1, 2})});
    std::vector<float> visited;
    for (int i = 0; i < 3; ++i) {
        visited.push_back(PlaceOf(provider.GetNext()));
    }
    EXPECT_THAT(visited, ElementsAre(1, 2, 1));
    map.Load({.InterestSpawnPoints = At({7, 8})});
    // Three visits to the old map don't count on the new one, which starts at its first point.
    EXPECT_EQ(PlaceOf(provider.GetNext()), 7);
    map.Load({});
    EXPECT_EQ(provider.GetNext(), nullptr);
}

TEST(SniperPoints, BelongToOneTeamOrToAllTeams) {
    Map map;
    const SniperPointsOfInterestProvider provider(map.context, map.random);
    EXPECT_EQ(provider.GetRandom(EPlayerTeam::Alpha), nullptr);
    game::GameSceneConfigData points;
    points.SniperPoints.Add(EPlayerTeam::Alpha, At({1, 9}));
    map.Load(points);
    EXPECT_EQ(provider.GetNearest(EPlayerTeam::Bravo, {}), nullptr);
    // Points of team None are shared by all teams.
    points.SniperPoints.Add(EPlayerTeam::None, At({5}));
    map.Load(points);
    EXPECT_EQ(PlaceOf(provider.GetRandom(EPlayerTeam::Bravo)), 5);
    // From 4, the shared point 5 is nearer than Alpha's own 1 and 9. From 8, Alpha gets 9, but
    // team None only gets the shared point.
    EXPECT_EQ(PlaceOf(provider.GetNearest(EPlayerTeam::Alpha, {4, 0, 0})), 5);
    EXPECT_EQ(PlaceOf(provider.GetNearest(EPlayerTeam::Alpha, {8, 0, 0})), 9);
    EXPECT_EQ(PlaceOf(provider.GetNearest(EPlayerTeam::None, {8, 0, 0})), 5);
}

TEST(PlayerSpawnPoints, DifferWithinARequestButRepeatInTheNext) {
    Map map;
    // The interest point joins the two player points, so three different places are available and
    // a request for four must fail.
    map.Load({.InterestSpawnPoints = At({3}), .PlayerSpawnPoints = At({1, 2})});
    SpawnPointProviderPlayerController provider(map.context, map.random);
    std::set<float> positions;
    for (const game::SpawnPointInfo& point : provider.GetRandomFreePoints(3)) {
        positions.insert(point.Position().x());
    }
    EXPECT_THAT(positions, ElementsAre(1, 2, 3));
    // A point is only taken within one request, so separate requests may return it again.
    EXPECT_EQ(provider.GetRandomFreePoint().Position(), provider.GetRandomFreePoint().Position());
    EXPECT_TRUE(provider.GetRandomFreePoints(0).empty());
    EXPECT_THROW(provider.GetRandomFreePoints(4), core::InvalidOperationError);
}

TEST(LootSpawnPoints, AreReusedInTurn) {
    Map map;
    map.Load({.ItemLootPointDatas = {{{1, 0, 0}, {}}, {{2, 0, 0}, {}}}});
    SpawnPointProviderItemBoxController provider(map.context, map.random);
    // Unlike player points, these may be requested in larger numbers than exist: the third is the
    // first again, and the next request continues with the second.
    const auto points = provider.GetRandomFreePoints(3);
    EXPECT_NE(points[0].Position(), points[1].Position());
    EXPECT_EQ(points[0].Position(), points[2].Position());
    EXPECT_EQ(provider.GetRandomFreePoint().Position(), points[1].Position());
}

} // namespace inventory
