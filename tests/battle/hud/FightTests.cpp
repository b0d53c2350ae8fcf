/*
 * Checks what the HUD shows during a fight: the crosshair, damage numbers, direction arcs, the
 * combat log and the respawn panel. The tests run inside a whole match, place players and the
 * camera by hand, and then either make real attacks or fire damage and death signals straight onto
 * the player bus. After that they let some time pass and read the views. The lengths of these
 * pauses matter, since many checks depend on an effect having started, or having faded before the
 * next step.
 */
#include "battle/ReadMatch.h"
#include "battle/hud/markers/DamagePopups.h"
#include "battle/hud/panels/CombatLog.h"
#include "battle/hud/panels/CrosshairPanel.h"
#include "battle/hud/panels/RespawnPanel.h"
#include "battle/hud/screen/ScreenFeedback.h"
#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "inventory/Inventory.h"
#include "inventory/ItemsConst.h"
#include "physics/queries/LayerMasks.h"
#include "weapons/Arms.h"
#include "weapons/Attacks.h"
#include "weapons/Bullets.h"

#include <gtest/gtest.h>
#include <set>

namespace battle {

using physics::EBodyLimb;

namespace {

struct Fight : ReadMatch {
    Fight() { Play(1); }

    // Empties cells 0 and 1 before giving the weapon, so that a gun from an earlier call doesn't
    // stay in either of them. The two seconds give the match time to take up the new weapon before
    // the caller uses it.
    void Hold(const inventory::ItemId& weapon) {
        auto& cells = Get<inventory::IInventoryWeaponHelper>();
        cells.RemoveWeaponFromCell(self, 0);
        cells.RemoveWeaponFromCell(self, 1);
        Get<inventory::IInventoryGiveController>().TryGive(self, weapon, 1);
        Play(2);
    }
    /// Moves the camera to the local player's eyes.
    void UseFirstPerson() {
        const core::Ray look = Get<weapons::IPlayerAimingController>().GetCameraLookRay(self, Of<players::Body>(self));
        // The camera is moved by hand to the look ray, and the short wait lets the HUD follow the
        // new view.
        Get<IMainCameraProvider>().Get().Object().SetPositionAndRotation(look.Origin,
                                                                         platform::LookAlong(look.Direction));
        Play(0.05);
    }
    // Fires the signal directly, with no attack behind it, so a test can choose dealer, limb,
    // amount and armour freely.
    void Hurt(core::EntityId target, const players::DamageEntry& damage, bool isArmor = false) {
        Get<players::IPlayerBus>().Fire(players::PlayerDamageSignal{target, damage, isArmor});
    }
};

} // namespace

// Fires real shots with each gun that isn't a melee weapon, from two places, and projects every
// bullet onto the screen to see whether it lands within the crosshair.
TEST(Crosshair, EnclosesTheShotsOfEveryGun) {
    Fight fight;
    core::Lifetime lifetime;
    std::vector<weapons::BulletLaunchSignal> shots;
    fight.Get<players::IPlayerBusSubscriber>().Subscribe<weapons::BulletLaunchSignal>(
        lifetime, [&](const weapons::BulletLaunchSignal& shot) { shots.push_back(shot); });
    struct Stand {
        const char* where;
        core::Vector3 place;
    };
    // Counts the bullets, so that the test can't pass with nearly empty loops. A gun with one
    // bullet per attack adds 2 * 20 = 40, so eight such guns are enough to exceed 300.
    int checked = 0;
    for (const inventory::WeaponItem& row : fight.Get<inventory::IWeaponItemsDatabase>().GetItems()) {
        if (row.Type == inventory::EWeaponType::Melee) {
            continue;
        }
        fight.Hold(row.ParentId);
        for (const Stand& stand : {Stand{"near", {15, 0, -30}}, {"far", {-21.5f, 0, -35}}}) {
            fight.Place(fight.self, stand.place);
            fight.Play(0.5);
            fight.UseFirstPerson();
            const platform::Camera& camera = fight.Get<IMainCameraProvider>().Get();
            const core::Vector3 ahead = camera.Object().Forward();
            const core::Vector3 wall = fight.Of<players::Body>(fight.self).LookAt;
            // Read once for all 20 attacks, which is valid because the accuracy is put back after
            // each of them.
            const float circle = fight.View<CrosshairPanelView>().crosshair.Radius() / 2;
            for (int i = 0; i < 20; ++i) {
                shots.clear();
                // Refilled before every attack, so that a small magazine can't run dry during the
                // 20 attacks.
                fight.Of<weapons::Weapon>(fight.self).WeaponInstance->MagazineAmount = 9;
                // An attack may change the accuracy. Without restoring it, later bullets would be
                // compared with a circle that was measured for another spread.
                const float accuracy = fight.Of<weapons::Weapon>(fight.self).Accuracy.Accuracy;
                fight.Get<weapons::IAttackController>().Attack(fight.self, {});
                fight.Of<weapons::Weapon>(fight.self).Accuracy.Accuracy = accuracy;
                // No time passes between the attack and this check, so the launch signals must
                // arrive during the call itself.
                ASSERT_FALSE(shots.empty());
                for (const weapons::BulletLaunchSignal& shot : shots) {
                    // Finds where the bullet crosses the plane through the wall point at right
                    // angles to the view. If that plane is 10 m ahead and the bullet's direction
                    // has a forward part of 0.98, it flies 10 / 0.98 = 10.2 m. Measuring there
                    // matters because a bullet needn't start at the camera.
                    const float distance = ahead.dot(wall - shot.From) / ahead.dot(shot.Direction);
                    const auto hit = camera.WorldToScreen(shot.From + shot.Direction * distance, {1280, 720});
                    ASSERT_TRUE(hit);
                    // The point (640, 360) is the middle of the 1280 x 720 screen, and one pixel
                    // is allowed for rounding.
                    EXPECT_LE(std::hypot(hit->x() - 640, hit->y() - 360), circle + 1)
                        << row.ParentId.ToText() << ' ' << stand.where;
                    ++checked;
                }
            }
        }
    }
    EXPECT_GT(checked, 300);
}

// Compares the crosshair with the point where a ray along the body's aim meets the map. The
// third-person camera looks from another place than the body, so the two can differ when something
// stands close to the player.
TEST(Crosshair, MarksWhereShotsGoInThirdPerson) {
    Fight fight;
    fight.Get<ICameraSwitchController>().SetCamera(CameraIds::Tps, true);
    const platform::Camera& camera = fight.Get<IMainCameraProvider>().Get();
    const auto& body = fight.Of<players::Body>(fight.self);
    struct Stand {
        const char* where;
        core::Vector3 place;
        float yaw;
        bool isInMiddle;
    };
    for (const Stand& stand : {Stand{"in front of a wall", {22, 0, -30}, 200, true},
                               {"far from a wall", {-21.5f, 0, -35}, 0, true},
                               {"behind a pillar", {19.4f, 0, -2.5f}, 300, false}}) {
        fight.Place(fight.self, stand.place, core::QuaternionUtility::RotationYawPitchRollDeg({0, stand.yaw, 0}));
        fight.Play(1);
        const core::Ray view = fight.Get<TpsCameraController>().GetAim();
        // Puts the camera on the controller's aim ray by hand. The wait after it gives the
        // crosshair time to move to its new place.
        camera.Object().SetPositionAndRotation(view.Origin, platform::LookAlong(view.Direction));
        fight.Play(0.2);
        physics::RaycastHitResult hit;
        ASSERT_TRUE(fight.Get<physics::IPhysAPI>().Raycast(body.Aim, hit, 100, physics::LayerMasks::Map()));
        const auto landing = camera.WorldToScreen(hit.point, {1280, 720});
        ASSERT_TRUE(landing);
        const platform::Vector2 shown = fight.View<CrosshairPanelView>().panel.ScreenPosition();
        EXPECT_LT(std::hypot(landing->x() - shown.x, landing->y() - shown.y), 2) << stand.where;
        // Checks both directions: in the open the crosshair must be within 2 pixels of the middle,
        // and behind the pillar it must not be.
        EXPECT_EQ(std::hypot(shown.x - 640, shown.y - 360) < 2, stand.isInMiddle) << stand.where;
    }
}

TEST(Crosshair, StaysInTheMiddleWhileACornerIsInTheWayForAMomentOnly) {
    Fight fight;
    auto& cameras = fight.Get<ICameraSwitchController>();
    // Toggling changes only the stored default. The next call is what makes that default the
    // active camera.
    cameras.ToggleDefaultCamera();
    cameras.SetDefaultCamera(true);
    fight.Place(fight.self, {19.4f, 0, -2.5f}); // behind a pillar
    core::Vector2& look = fight.Of<players::Body>(fight.self).Look;
    const auto isInMiddleAfter = [&](float yaw, double seconds) {
        // This is a reference into the player's body, so assigning to it turns the player at once.
        look = {yaw, 0};
        fight.Play(seconds);
        const platform::Vector2 place = fight.View<CrosshairPanelView>().panel.placement.position;
        return std::hypot(place.x, place.y) < 2;
    };
    constexpr float AtPillar = 300;
    constexpr float Aside = 120;
    fight.Play(1);
    const core::Ray view = fight.Get<TpsCameraController>().GetAim();
    fight.Get<IMainCameraProvider>().Get().Object().SetPositionAndRotation(
        view.Origin, core::QuaternionUtility::RotationYawPitchRollDeg({0, AtPillar, 0}));
    // The crosshair is still in the middle after 0.2 s of facing the pillar, but has left it after
    // 0.3 s in total. Turning aside brings it back within 0.03 s, so only the way out is delayed.
    EXPECT_TRUE(isInMiddleAfter(Aside, 0.2));
    EXPECT_TRUE(isInMiddleAfter(AtPillar, 0.2));
    EXPECT_FALSE(isInMiddleAfter(AtPillar, 0.1));
    EXPECT_TRUE(isInMiddleAfter(Aside, 0.03));

    auto& sights = fight.Get<weapons::IAimingHelper>();
    sights.StartAiming(fight.self);
    fight.Play(0.2);
    sights.StopAiming(fight.self);
    // Here 0.05 s is enough, although the crosshair waited more than 0.2 s above: after aiming it
    // must not start in the middle and then jump.
    EXPECT_FALSE(isInMiddleAfter(AtPillar, 0.05)) << "it reappears where shots go";
}

TEST(Crosshair, ReappearsWhenTheSightsAreLoweredToReload) {
    Fight fight;
    const auto isShown = [&] {
        // One short step comes before each reading, because the panel needs time to take up a
        // change of aiming.
        fight.Play(0.02);
        return fight.View<CrosshairPanelView>().Object().FindInChildren("Crosshair")->IsActive();
    };
    auto& sights = fight.Get<weapons::IAimingHelper>();
    EXPECT_TRUE(isShown());
    sights.StartAiming(fight.self);
    EXPECT_FALSE(isShown());
    sights.PauseAiming(fight.self);
    // Aiming is only paused here and never stopped, so the crosshair must follow the pause as
    // well.
    EXPECT_TRUE(isShown());
}

TEST(DamageNumbers, AreColouredAccordingToTheTypeOfHit) {
    Fight fight;
    fight.Place(fight.enemy, {0, 0, -30});
    fight.Get<IMainCameraProvider>().Get().Object().SetPosition({0, 1.6f, -35});
    struct Case {
        const char* hit;
        EBodyLimb limb;
        bool isArmor;
        bool isOwn;
        float amount;
        const char* text;
        Color color;
    };
    // The fraction is cut off, not rounded: 37.8 shows as -37. A hit on the head is yellow even if
    // it struck armour, so the limb goes before the armour. A hit below 1 has no number, yet it
    // still marks the crosshair.
    for (const Case& c : {Case{"head through armour", EBodyLimb::Head, true, true, 37.8f, "-37", HudStyle::Yellow},
                          {"armour", EBodyLimb::Body, true, true, 12, "-12", HudStyle::Cyan},
                          {"body", EBodyLimb::Body, false, true, 1, "-1", HudStyle::Red},
                          {"less than 1", EBodyLimb::Body, false, true, 0.5f, nullptr, {}},
                          {"another player's hit", EBodyLimb::Body, false, false, 50, nullptr, {}}}) {
        // The hit of another player must produce neither a number nor a mark.
        const core::EntityId dealer = c.isOwn ? fight.self : fight.match.Players()[1];
        fight.Hurt(fight.enemy, {.Dealer = dealer, .Limb = c.limb, .Amount = c.amount}, c.isArmor);
        fight.Play(0.05);
        const platform::Text* number = nullptr;
        for (const auto* popup : fight.All<DamagePopupView>()) {
            // Popups that have ended are still in the list, so hidden ones are passed over. If
            // several were visible, the last would win, which is why each case waits for its
            // number to go.
            number = popup->IsVisible() ? popup->Object().FindInChildren<platform::Text>() : number;
        }
        ASSERT_EQ(number != nullptr, c.text != nullptr) << c.hit;
        if (number) {
            EXPECT_EQ(number->Get(), c.text) << c.hit;
            EXPECT_EQ(number->color, c.color) << c.hit;
        }
        const bool isMarked = fight.View<CrosshairPanelView>().hit.area.alpha > 0;
        EXPECT_EQ(isMarked, c.isOwn) << c.hit;
        fight.Play(1.1); // until the number has disappeared
    }
}

TEST(Damage, ShowsASeparateNumberForEachHit) {
    Fight fight;
    fight.Place(fight.enemy, {0, 0, -30});
    fight.Get<IMainCameraProvider>().Get().Object().SetPosition({0, 1.6f, -35});
    // Two of the amounts are equal, to show that equal hits are not merged into one number.
    for (const float amount : {20.6f, 20.6f, 7.0f}) {
        fight.Hurt(fight.enemy, {.Dealer = fight.self, .Amount = amount});
    }
    fight.Play(0.5);
    std::multiset<std::string> numbers;
    std::set<float> heights;
    for (const auto* popup : fight.All<DamagePopupView>()) {
        if (popup->IsVisible()) {
            const auto& number = *popup->Object().FindInChildren<platform::Text>();
            numbers.insert(number.Get());
            // A set drops equal values, so a size of 3 below means that no two numbers are at the
            // same height.
            heights.insert(number.Area().ScreenPosition().y);
            // Numbers stay clear of the crosshair, more than 60 pixels to the right of the middle:
            // beyond x = 700 on a screen 1280 wide.
            EXPECT_GT(number.Area().ScreenPosition().x, fight.host.Interface().Screen().x / 2 + 60);
        }
    }
    EXPECT_EQ(numbers, (std::multiset<std::string>{"-20", "-20", "-7"}));
    EXPECT_EQ(heights.size(), 3u) << "each number has its own place";
    // Together with the 0.5 s above this makes 1.1 s, after which no number may be left.
    fight.Play(0.6);
    EXPECT_TRUE(std::ranges::none_of(fight.All<DamagePopupView>(), &DamagePopupView::IsVisible));
}

// Places the enemy on each of eight sides, for three directions of the player, and expects exactly
// one arc to light up. The order of the images is part of the check: image 0 is ahead and each
// further one is 45 degrees clockwise.
TEST(Damage, LightsUpTheSideThatTheAttackerIsOn) {
    Fight fight;
    const auto lit = [&] {
        const auto arcs = fight.View<DamageIndicatorPanelView>().Object().FindAllInChildren<platform::Image>();
        std::vector<size_t> found;
        for (size_t i = 0; i < arcs.size(); ++i) {
            if (arcs[i]->Area().alpha > 0.9f) {
                found.push_back(i);
            }
        }
        return found;
    };
    const core::Vector3 center(0, 0, -31);
    for (const float turn : {0.0f, 90.0f, 225.0f}) { // degrees, clockwise
        fight.Place(fight.self, center, btQuaternion(btVector3(0, 1, 0), turn * core::RadiansPerDegree));
        for (size_t side = 0; side < 8; ++side) {
            // The extra 8 degrees keep the enemy off the exact centre of the arc but well inside
            // its half width of 22.5. With a turn of 90 and side 2 the angle is 188 degrees, so
            // the enemy stands 0.42 m towards -x and 2.97 m towards -z, to the right of a player
            // who faces +x.
            const float angle = (turn + 45 * static_cast<float>(side) + 8) * core::RadiansPerDegree;
            fight.Place(fight.enemy, center + btVector3(std::sin(angle), 0, std::cos(angle)) * 3);
            fight.Play(0.05);
            fight.Hurt(fight.self, {.Dealer = fight.enemy, .Amount = 5});
            EXPECT_EQ(lit(), std::vector<size_t>{side}) << turn;
            fight.Play(2.6); // until the indicator has faded
        }
    }
    fight.Hurt(fight.self, {.Amount = 5});
    EXPECT_TRUE(lit().empty()) << "damage without an attacker has no direction";
}

// Starts hit, glow and skull effects before and after the player's death, and then watches every
// frame in which the crosshair is back for remains of them.
TEST(Damage, LeavesNoEffectsAfterARespawn) {
    Fight fight;
    const auto& crosshair = fight.View<CrosshairPanelView>();
    const auto& flash = fight.View<ScreenHighlightPanelView>().Object().FindInChildren("Glow")->Get<Rectangle>();
    const auto& skull =
        crosshair.Object().FindInChildren<CrosshairDeadBehaviour>()->Object().Children()[1]->Get<Rectangle>();
    // The largest of the three alphas is 0 only if all three effects are gone.
    const auto seen = [&] { return std::max({crosshair.hit.area.alpha, flash.alpha, skull.alpha}); };
    fight.Hurt(fight.enemy, {.Dealer = fight.self, .Amount = 5});
    crosshair.PlayDead("Rex");
    fight.Play(0.1);
    // Proves that the effects do appear; otherwise the zeros expected later would mean nothing.
    EXPECT_GT(seen(), 0.5f);
    fight.Get<players::ICharacterController>().SetHealth(fight.self, 0);
    fight.Play(0.1);
    // These effects start while the player is dead, so they too have to be cleared before the
    // crosshair returns.
    fight.Hurt(fight.self, {.Dealer = fight.enemy, .Amount = 5});
    crosshair.PlayDead("Rex");
    int frames = 0;
    fight.Play(10, [&] {
        // Frames with a hidden crosshair don't count, and the check after the loop makes sure that
        // it did come back.
        if (crosshair.Object().IsActive()) {
            ++frames;
            EXPECT_EQ(seen(), 0);
        }
    });
    EXPECT_GT(frames, 0);
}

TEST(CombatLog, ReplacesTheOldestLineWhenFull) {
    Fight fight;
    // The fixture hands out views as const, but adding a line changes the panel.
    auto& view = const_cast<CombatLogPanelView&>(fight.View<CombatLogPanelView>());
    // Joins the active rows in order, as "killer>victim ". A hidden killer's name is read as
    // empty, which gives ">v3" for the third line.
    const auto lines = [&] {
        fight.Play(0.02);
        std::string read;
        for (const auto& row : view.Object().Children()[0]->Children()) {
            if (row->IsSelfActive()) {
                const auto texts = row->FindAllInChildren<platform::Text>();
                read += (texts[0]->Object().IsSelfActive() ? texts[0]->Get() : "") + ">" + texts[1]->Get() + " ";
            }
        }
        return read;
    };
    for (int i = 1; i <= 6; ++i) {
        view.ShowLog({.Killer = i == 3 ? "" : "k" + std::to_string(i), .Victim = "v" + std::to_string(i)});
    }
    // Six lines were added and five remain, so the log holds five and the first had to go.
    EXPECT_EQ(lines(), "k2>v2 >v3 k4>v4 k5>v5 k6>v6 ");
    fight.Play(2.9);
    EXPECT_EQ(lines(), "k2>v2 >v3 k4>v4 k5>v5 k6>v6 ");
    // The lines are still there after about 2.9 s and gone after about 3.5 s, so their time ends
    // between the two.
    fight.Play(0.5);
    EXPECT_EQ(lines(), "");
}

TEST(CombatLog, ShowsAnIconForEveryWeaponAndExplosive) {
    Fight fight;
    const auto pictureOf = [&](const inventory::ItemId& item) {
        fight.Get<players::IPlayerBus>().Fire(players::PlayerDeadSignal{fight.Of<players::Player>(fight.enemy),
                                                                        fight.Of<players::Player>(fight.self),
                                                                        {.DamageItemId = {1, item}}});
        const auto& lines = fight.View<CombatLogPanelView>().Object().Children()[0]->Children();
        // The newest line is the last child, and its first image is the weapon's icon. It is read
        // right after the signal, without letting time pass.
        return lines.back()->FindAllInChildren<platform::Image>().at(0)->sprite;
    };
    const Sprite skull = Sprite::Symbol("skull");
    // The skull stands for a death without a weapon. In the loop below, an item that shows it
    // therefore has no icon of its own.
    EXPECT_EQ(pictureOf({}), skull) << "a death without a weapon";
    for (const inventory::Item& item : fight.Get<inventory::IItemsDatabase>().Values()) {
        if (item.Type == inventory::EItemType::Weapon || item.Type == inventory::EItemType::Explosive) {
            EXPECT_FALSE(pictureOf(item.Id) == skull) << item.Id.ToText();
        }
    }
    using namespace inventory::ItemsConst;
    // The explosive must share its picture with the weapon that it belongs to.
    EXPECT_EQ(pictureOf(CavalierExplosive), pictureOf(Cavalier));
}

TEST(KillerCamera, NamesTheSpectatedPlayerAfterTheKillerDies) {
    for (const double seconds : {0.3, 1.5}) { // before and after the camera has turned to the killer
        Fight fight;
        const auto kill = [&](core::EntityId player, core::EntityId killer) {
            // The signal only announces a death, so the status is set by hand first to make the
            // two agree.
            fight.Of<players::Character>(player).Status = players::ECharacterStatus::Dead;
            fight.Get<players::IPlayerBus>().Fire(
                players::PlayerDeadSignal{fight.Of<players::Player>(player),
                                          fight.Of<players::Player>(killer),
                                          {.DamageItemId = {1, inventory::ItemsConst::Liberator}}});
        };
        const RespawnPanelView& view = *fight.All<RespawnPanelView>()[0];
        kill(fight.self, fight.enemy);
        fight.Play(seconds);
        // Copied, because the end of the test compares it with the view: a change of the spectated
        // player must not alter the cause of death.
        const std::string cause = view.cause.Get();
        EXPECT_TRUE(cause.starts_with("Liberator")) << cause;
        EXPECT_EQ(view.spectated.Get(), "");
        // The killer now dies as well, which must move the view on to someone else and name that
        // player.
        kill(fight.enemy, fight.match.Players()[1]);
        fight.Play(1.5);
        EXPECT_NE(view.spectated.Get().find(" died. Spectating "), std::string::npos) << view.spectated.Get();
        EXPECT_EQ(view.cause.Get(), cause);
    }
}

} // namespace battle
