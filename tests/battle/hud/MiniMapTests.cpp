/*
 * Plays short matches and compares what the minimap panel shows with the positions, the camera and
 * the connection state behind it. The tests change the match first, by placing players or
 * switching cameras, then let it play for a moment so that the panel can follow, and read the
 * panel last. Positions are checked in two ways: as places on the screen, through the picture's
 * rectangle, and as offsets from the local player in map units.
 */
#include "battle/ReadMatch.h"
#include "battle/cameras/CameraExtensions.h"
#include "battle/hud/panels/MiniMap.h"

#include <gtest/gtest.h>

namespace battle {

using platform::Vector2;

TEST(MiniMap, ShowsPlayersAtTheirPositions) {
    const game::EScene scenes[] = {game::EScene::DeathmatchDay, game::EScene::DeathmatchGF01};
    // Each row belongs to the scene with the same index, so a new scene needs a row of its own
    // here.
    const core::Vector3 corners[][4] = {{{-23, 0, -35}, {23, 0, -35}, {-23, 0, 35}, {23, 0, 35}},
                                        {{-17, 0, -23}, {17, 0, -23}, {-17, 0, 23}, {17, 0, 23}}};
    for (size_t map = 0; map < std::size(scenes); ++map) {
        ReadMatch match;
        match.Get<game::IGameModeSwitcher>().SwitchForLocal(game::EGameMode::Deathmatch, scenes[map]);
        match.Play(1);
        // The ids are read after the switch and a second of play, so that they belong to the match
        // in the scene under test.
        match.self = match.match.Players().front();
        const core::EntityId mate = match.match.Players()[1];
        const auto& view = match.View<MiniMapPanelView>();
        const auto& picture = view.Object().FindInChildren("Picture")->Get<Rectangle>();
        const MiniMapData& data = *match.Get<MiniMapDatabaseAssets>().GetMiniMapData(scenes[map]);
        const auto inPicture = [&](const core::Vector3& place) {
            return picture.ToScreen(Vector2{place.x(), place.z()} * data.MiniMapScale); // the map is seen from above
        };
        for (const core::Vector3& corner : corners[map]) {
            // The end of each pass leaves this player in a corner, so it has to return to the
            // middle. Its height of 4 doesn't matter for the expected place, which uses just x and
            // z.
            match.Place(match.self, {0, 4, 0});
            match.Place(mate, corner);
            match.Play(0.05);
            // Both positions are read back after the step, so the comparison holds even if the
            // players have moved since they were placed.
            const core::Vector3 self = match.Of<physics::PhysTransform>(match.self).Position();
            const core::Vector3 there = match.Of<physics::PhysTransform>(mate).Position();
            const auto signs = view.Object().FindInChildren("Points")->FindAllInChildren<platform::Image>();
            const auto isAt = [](Vector2 place) {
                return [=](const platform::Image* sign) {
                    // A hidden sign in the right place doesn't count; an active one may be off by
                    // less than one unit of the screen.
                    return sign->Object().IsActive() && (sign->Area().ScreenPosition() - place).Length() < 1;
                };
            };
            EXPECT_TRUE(std::ranges::any_of(signs, isAt(inPicture(there))));
            EXPECT_TRUE(std::ranges::any_of(signs, isAt(inPicture(self))));

            match.Place(match.self, corner);
            match.Play(0.05);
            const auto& frame = view.Object().FindInChildren("Map")->Get<Rectangle>();
            // The empty vector is the origin of the world. The picture is a reference, so its
            // rectangle is the one after the move to the corner.
            EXPECT_TRUE(frame.Contains(inPicture({}))) << "the centre of the map must be visible even from a corner";
        }
    }
}

TEST(MiniMap, HidesEnemiesOutOfSight) {
    ReadMatch match;
    match.Play(1);
    match.Get<IMainCameraProvider>().Get().Object().SetPosition({0, 1.6f, -35});
    const auto isShown = [&](const core::Vector3& place) {
        match.Place(match.enemy, place);
        match.Play(0.3);
        const MiniMapData& data = *match.Get<MiniMapDatabaseAssets>().GetMiniMapData(game::EScene::DeathmatchDay);
        const auto at = [&](core::EntityId id) {
            return data.WorldToMiniMap(match.Of<physics::PhysTransform>(id).Position());
        };
        // Points are relative to the local player, as own position minus the enemy's. With the
        // player at (2, 1) and the enemy at (5, 3) on the map, the point is expected at (-3, -2).
        const Vector2 expected = at(match.self) - at(match.enemy);
        return std::ranges::any_of(match.View<MiniMapPanelView>().Points(), [&](const MiniMapPoint& point) {
            return (point.position - expected).Length() < 0.5f;
        });
    };
    EXPECT_TRUE(isShown({1, 0, -30}));
    EXPECT_FALSE(isShown({1, 0, -25})) << "behind the wall";
}

TEST(MiniMap, ShowsTheFieldOfView) {
    // 2 * atan(tan(30°) * 16 / 9) is about 91.5°. With a square picture, both angles are the same.
    EXPECT_NEAR(CameraExtensions::HorizontalFov(60, 16.0f / 9), 91.5f, 0.1f);
    EXPECT_NEAR(CameraExtensions::HorizontalFov(90, 1), 90, 0.1f);
    ReadMatch match;
    match.Play(1);
    auto& cameras = match.Get<ICameraSwitchController>();
    for (const CameraId& camera : {CameraIds::Fps, CameraIds::Sniper}) {
        cameras.SetCamera(camera, true);
        match.Play(0.1);
        auto points = match.View<MiniMapPanelView>().Points();
        // The two points with the largest side come first, and the angle between them is the field
        // of view. The sort is stable because the difference is signed: swapping two points with
        // equal sides would turn it negative.
        std::ranges::stable_sort(points, std::greater(), &MiniMapPoint::side);
        EXPECT_NEAR(points[1].angle - points[0].angle, CameraExtensions::HorizontalFov(*cameras.Current()), 0.1f);
    }
}

TEST(MiniMap, ShowsThePingAndALostConnection) {
    ReadMatch match;
    ConnectionStateView& connection = match.All<MiniMapPanelView>()[0]->connection;
    const platform::SceneObject& sign = *match.View<MiniMapPanelView>().Object().FindInChildren("Connection");
    const auto hasPing = [&] { return sign.FindInChildren<platform::Text>()->Object().IsActive(); };
    EXPECT_FALSE(sign.IsActive()) << "the connection hasn't been measured yet";
    connection.SetPing(80);
    EXPECT_TRUE(hasPing());
    connection.SetSignState(shell::EConnectionState::Red);
    EXPECT_TRUE(sign.IsActive());
    EXPECT_FALSE(hasPing());
    connection.SetSignState(shell::EConnectionState::Green);
    EXPECT_FALSE(sign.IsActive());
}

} // namespace battle
