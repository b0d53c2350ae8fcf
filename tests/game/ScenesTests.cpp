/*
 * Serializes a scene's views to JSON, reads the result back and checks how views of the same kind
 * are combined. A scene without views gives empty content.
 */
#include "game/scenes/GameSceneSerializer.h"

#include <gtest/gtest.h>

namespace {

using namespace game;

TEST(Scenes, MapPointsComeFromTheScene) {
    const auto at = [](float x) { return SpawnPointInfo({x, 0, 0}, {0, 1, 0, 0}); };
    // This view's Alpha point must not reach the map, because the later team view takes its place.
    // The point without a team is dropped too, which leaves Bravo as the only key.
    const SpawnPointsTeamView replaced({{at(1), EPlayerTeam::Alpha}});
    const SpawnPointsTeamView teams({{at(2), EPlayerTeam::Bravo}, {at(3), {}}, {at(4), EPlayerTeam::Bravo}});
    const SniperPointsView perch(EPlayerTeam::None, {at(5)});
    const SpawnPointsCaptureView captures("ab", {at(1), at(2), at(3), at(4)});
    const SpawnPointsLootView loot({{{1, 2, 3}, {{ItemId("Weapon.FX200"), 0.5f}}}});
    const core::ConfigSerializeData record =
        GameSceneSerializer::Serialize("Pit", {&replaced, &teams, &perch, &perch, &captures, &loot});

    const auto map = core::FromJson<GameSceneConfigData>(record.Content, "Pit");
    EXPECT_EQ(map.Id, "Pit");
    EXPECT_EQ(map.TeamSpawnPoints.Count(), 1u);
    const auto& bravo = map.TeamSpawnPoints.At(EPlayerTeam::Bravo);
    ASSERT_EQ(bravo.size(), 2u);
    EXPECT_EQ(bravo[1].Position(), core::Vector3(4, 0, 0));
    EXPECT_EQ(bravo[1].Forward(), core::Vector3(0, 0, -1));
    EXPECT_EQ(bravo[1].Rotation(), core::Quaternion(0, 1, 0, 0));
    // Sniper points add up instead: the same view is passed twice and yields two points.
    EXPECT_EQ(map.SniperPoints.At(EPlayerTeam::None).size(), 2u);
    std::string names;
    for (const CapturePointData& point : map.CapturePoints) {
        names += point.Name;
    }
    // Letters become capitals, and points beyond the two letters get blanks.
    EXPECT_EQ(names, "AB  ");
    EXPECT_EQ(map.ItemLootPointDatas.at(0).ItemSpawnChances.at(0).ItemId, ItemId("Weapon.FX200"));

    EXPECT_EQ(GameSceneSerializer::Serialize("Empty", {}).Content, "");
}

} // namespace
