/*
 * Checks the markers that the HUD draws over the world: general markers, capture points, character
 * plates and signs of deaths. Most tests fix the camera in front of a wall, so that visibility and
 * pixel positions can be worked out from plain geometry. They then move or kill players, let the
 * match run briefly so that the markers update, and read which views are visible and where.
 */
#include "battle/ReadMatch.h"
#include "battle/hud/markers/CaptureIndicators.h"
#include "battle/hud/markers/CharacterDeathIndicators.h"
#include "battle/hud/markers/CharacterIndicators.h"
#include "battle/hud/markers/DamagePopups.h"

#include <gtest/gtest.h>

namespace battle {

namespace {

/// A match seen from a fixed place, eight metres in front of a wall.
struct MarkedMatch : ReadMatch {
    explicit MarkedMatch(platform::Vector2 screen = {1280, 720}) {
        // The screen size is set before the first look, so the markers are placed for this size
        // from the start.
        host.Interface().SetScreen(screen);
        Look({0, 1.6f, -35}, 0);
    }

    // The yaw is in radians, as the quaternion is built from an axis and an angle. The wait lets
    // the markers follow the new view.
    void Look(const core::Vector3& eye, float yaw) {
        Get<IMainCameraProvider>().Get().Object().SetPositionAndRotation(eye, btQuaternion(btVector3(0, 1, 0), yaw));
        Play(0.2);
    }
    /// Returns the centre of a marker, in pixels from the centre of the screen.
    platform::Vector2 PlaceOf(const WorldPositionToScreen& marker) {
        // On a 1280 x 720 screen a marker at (764.7, 360) is returned as (124.7, 0).
        return marker.area.ScreenPosition() - host.Interface().Screen() * 0.5f;
    }
    WorldPositionToScreen& Add(const MarkerSettings& settings) {
        const auto panels = All<MarkersPanelView>();
        // There can be more than one markers panel, and the new marker has to go under one that is
        // running. The search must find one, since its result is used unchecked.
        MarkersPanelView& panel = **std::ranges::find_if(panels, &MarkersPanelView::IsRunning);
        Rectangle& area = AddRectangle(panel, "Marker", Placement::Middle({}));
        auto& marker = area.Object().Add<WorldPositionToScreen>(area, settings);
        Get<WorldPositionToScreenDatabase>().Add(marker);
        return marker;
    }
    std::vector<const CharacterIndicatorView*> Plates() {
        std::vector<const CharacterIndicatorView*> seen;
        for (const auto* plate : All<CharacterIndicatorView>()) {
            if (plate->IsVisible()) {
                seen.push_back(plate);
            }
        }
        return seen;
    }
};

} // namespace

TEST(Markers, AppearAtTheirPositionOnScreen) {
    using enum EPointVisibility;
    struct Case {
        const char* where;
        core::Vector3 place;
        bool seen[3];            // one value for each EPointVisibility
        platform::Vector2 pixel; // offset from the centre; the same on both screens, because they are equally high
    };
    // This is 360 / tan 30°: half the height of the screen over half of a vertical view of 60
    // degrees.
    constexpr float Scale = 623.5f; // pixels per metre at a distance of one metre
    // The camera is at (0, 1.6, -35) and looks along +z. The first point is 1 m right, 1 m up and
    // 5 m ahead, so both offsets are 623.5 / 5 = 124.7 pixels. The third is 20 m left at 2 m
    // ahead, or 6235 pixels, far beyond either screen's edge.
    const Case cases[] = {
        {"in front of the wall", {1, 2.6f, -30}, {true, true, false}, {Scale / 5, Scale / 5}},
        {"behind the wall", {2, 1.6f, -25}, {true, false, true}, {Scale * 2 / 10, 0}},
        {"outside the view", {-20, 1.6f, -33}, {false, false, false}, {}},
        {"behind the camera", {0, 1.6f, -36}, {false, false, false}, {}},
    };
    for (const platform::Vector2 screen : {platform::Vector2{1280, 720}, {1680, 720}}) {
        MarkedMatch match(screen);
        for (const EPointVisibility kind : {Always, NoObstacle, BehindObstacle}) {
            WorldPositionToScreen& marker =
                match.Add({.VisibilityType = kind, .Height = 0, .OffsetByDistanceFactor = 0});
            for (const Case& c : cases) {
                marker.WorldPosition = c.place;
                match.Play(0.02);
                // The kind is used as an index, so the enumerators must have the values 0 to 2 in
                // the order Always, NoObstacle, BehindObstacle.
                const bool isSeen = c.seen[static_cast<int>(kind)];
                ASSERT_EQ(marker.IsVisible(), isSeen) << c.where << ", " << static_cast<int>(kind);
                if (isSeen) {
                    EXPECT_NEAR(match.PlaceOf(marker).x, c.pixel.x, 1) << c.where;
                    EXPECT_NEAR(match.PlaceOf(marker).y, c.pixel.y, 1) << c.where;
                }
            }
        }
    }
}

TEST(Markers, StayAtTheScreenEdgeIfRequiredAndDisappearWithTheirTarget) {
    MarkedMatch match;
    WorldPositionToScreen& flag = match.Add({.Height = 0, .IsClampedToScreen = true});
    WorldPositionToScreen& gone = match.Add({.Height = 0});
    for (const float x : {-20.0f, 20.0f}) {
        flag.WorldPosition = {x, 1.6f, -36}; // slightly behind the camera
        match.Play(0.02);
        ASSERT_TRUE(flag.IsVisible());
        // The product is positive only if both have the same sign. A point behind the camera
        // projects to the opposite side, so without a correction the marker would send the player
        // the wrong way.
        EXPECT_GT(match.PlaceOf(flag).x * x, 0) << "on the side that the player must turn to";
        EXPECT_LT(std::abs(match.PlaceOf(flag).x), 640);
    }
    gone.WorldPosition = {0, 1.6f, -30};
    match.Play(0.02);
    EXPECT_TRUE(gone.IsVisible());
    // The position is still in view, so only the new target id can be what hides the marker.
    gone.TargetId = 12345;
    match.Play(0.02);
    EXPECT_FALSE(gone.IsVisible());
}

TEST(CaptureIndicators, DimTheirColoursEverySecondSecondOfACapture) {
    MarkedMatch match;
    Rectangle& area = AddRectangle(match.Get<shell::CanvasProvider>().Canvas(), "Point", Placement::Middle({}));
    auto& point = area.Object().Add<CaptureIndicatorView>(area);
    // Each pass shows the point and then adds a second, so the readings are taken at 0, 1 and 2 s.
    // Showing the point again must not restart the time, or the second reading would be bright
    // too. The edge has half the strength: 0.15 when dimmed.
    for (const float dimming : {1.0f, 0.3f, 1.0f}) {
        point.Show({.taker = game::EPlayerTeam::Alpha}, Color{}, Color{});
        const auto images = area.Object().FindAllInChildren<platform::Image>();
        EXPECT_FLOAT_EQ(images.at(0)->tint.upper.a, dimming / 2) << "the edge";
        EXPECT_FLOAT_EQ(images.at(1)->tint.upper.a, dimming) << "the owner's colour";
        EXPECT_FLOAT_EQ(images.at(2)->tint.upper.a, dimming) << "the capturing team's colour";
        point.Update(1);
    }
}

TEST(CharacterIndicators, NameFriendsAndShowTheEnemyUnderTheCrosshair) {
    MarkedMatch match;
    const core::EntityId mate = match.match.Players()[1];
    match.Place(match.self, {0, 0, -35});
    match.Place(mate, {-2, 0, -29});
    match.Place(match.enemy, {2, 0, -29});
    match.Play(0.5);
    ASSERT_EQ(match.Plates().size(), 1u) << "the player isn't aiming at the enemy";
    EXPECT_EQ(match.Plates()[0]->TargetId, mate);

    auto& characters = match.Get<players::ICharacterController>();
    characters.SetHealth(match.enemy, match.Of<players::Character>(match.enemy).Health / 4);
    match.Play(0.1);
    // Reports the enemy as aimed at directly, so the player needn't be turned. The plate appears
    // on the next step.
    match.Get<TargetUnderAim>().OnDamageableUnderRay(match.self, match.enemy, 6);
    match.Play(0.02);
    ASSERT_EQ(match.Plates().size(), 2u);
    for (const CharacterIndicatorView* plate : match.Plates()) {
        if (plate->TargetId == match.enemy) {
            // A quarter of the health is left. Only 0.02 s have passed since the plate appeared,
            // so a bar that was still sliding down from full would be well above 0.25.
            EXPECT_NEAR(plate->Object().FindInChildren<platform::ProgressImage>()->Progress(), 0.25f, 0.05f)
                << "a plate that was hidden shows the current health without animation";
        }
    }

    match.Get<shell::IGameSettingsProvider>().Data().ShowCharacterIndicatorsTeammates = false;
    match.Play(0.02);
    ASSERT_EQ(match.Plates().size(), 1u);
    EXPECT_EQ(match.Plates()[0]->TargetId, match.enemy);

    match.Get<shell::IGameSettingsProvider>().Data().ShowCharacterIndicatorsEnemies = false;
    match.Play(0.02);
    EXPECT_TRUE(match.Plates().empty()) << "plates are switched off for friends and enemies";
    // Switched on again so that the death below, not the setting, is what hides the enemy's plate.
    // Plates of teammates stay off, so the list must be empty.
    match.Get<shell::IGameSettingsProvider>().Data().ShowCharacterIndicatorsEnemies = true;

    characters.SetHealth(match.enemy, 0);
    match.Play(0.1);
    EXPECT_TRUE(match.Plates().empty());
}

TEST(CharacterIndicators, ForgetTheirTargetWhenThePlayerDies) {
    ReadMatch shown;
    shown.Play(1);
    // The enemy stands 4 m straight ahead of the player, so the player's own aim finds the target
    // here.
    shown.Place(shown.self, {22, 0, -35});
    shown.Place(shown.enemy, {22, 0, -31});
    shown.Play(0.3);
    EXPECT_EQ(shown.Get<TargetUnderAim>().Id(), shown.enemy);

    shown.Get<players::ICharacterController>().SetHealth(shown.self, 0);
    shown.Play(0.1);
    shown.Place(shown.enemy, {-22, 0, -31});
    // Checked in every frame, so even a brief return of the old target would fail.
    shown.Play(10, [&] { EXPECT_TRUE(shown.Get<TargetUnderAim>().Id().IsNull()); });
    // Shows that the ten seconds did include the respawn, and not just the time spent dead.
    EXPECT_TRUE(IsAlive(shown.Of<players::Character>(shown.self)));
}

TEST(CharacterDeathIndicators, MarkHiddenDeathsUntilTheBodyIsVisible) {
    MarkedMatch match;
    const core::EntityId mate = match.match.Players()[1];
    match.Place(mate, {1, 0, -25});        // behind the wall
    match.Place(match.enemy, {1, 0, -30}); // in front of the wall
    match.Play(0.5);
    const auto marked = [&] {
        return std::ranges::any_of(match.All<CharacterDeathIndicatorView>(), &CharacterDeathIndicatorView::IsVisible);
    };
    // The enemy dies in plain view, where the body itself can be seen, so no sign may appear.
    match.Get<players::ICharacterController>().SetHealth(match.enemy, 0);
    match.Play(0.1);
    EXPECT_FALSE(marked());
    match.Get<players::ICharacterController>().SetHealth(mate, 0);
    match.Play(0.1);
    EXPECT_TRUE(marked());
    // The camera now stands behind the wall at z = -20 and faces back, with the body 5 m ahead and
    // nothing in between. The sign has to go although the death is the same.
    match.Look({1, 1.6f, -20}, std::numbers::pi_v<float>); // from the other side
    EXPECT_FALSE(marked());
}

TEST(CharacterDeathIndicators, IgnoreTheDistanceOfThePreviousDeath) {
    MarkedMatch match;
    // The camera is at z = -35, so a death at z = -20 is 15 m away and beyond the limit, while one
    // at z = -25 is about 10 m away and within it.
    match.Get<UiSettings>().MaxDistanceToShowCharacterDeathIndicators = 12;
    const auto isMarked = [&](size_t player, float z) {
        const core::EntityId mate = match.match.Players()[player];
        match.Place(mate, {1, 0, z}); // behind the wall
        match.Play(0.5);
        match.Get<players::ICharacterController>().SetHealth(mate, 0);
        match.Play(0.1);
        return std::ranges::any_of(match.All<CharacterDeathIndicatorView>(), &CharacterDeathIndicatorView::IsVisible);
    };
    // The first death is refused for its distance. The second uses another player and must be
    // judged by its own distance, not by the one left from before.
    EXPECT_FALSE(isMarked(1, -20)) << "too far away";
    EXPECT_TRUE(isMarked(2, -25));
}

} // namespace battle
