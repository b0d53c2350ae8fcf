/*
 * Fires simulated shots and grenades on a shooting range, and prints how many of them land where
 * they should. PrintShooting turns off random accuracy, runs two trials in first person, switches
 * to third person with V for the next three, and switches back for the reloads. Three of the
 * trials go through ShootAt, which lets a Tracker turn the view in each frame, pulls the trigger
 * once, and compares the range's hit counters before and after. All trials share one Range, so
 * each has to release the keys it holds and stop an enemy it has set running.
 */
#include "app/handling/Trials.h"
#include "battle/cameras/Cameras.h"
#include "battle/players/BodyView.h"
#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "inventory/ItemsConst.h"
#include "inventory/items/ItemDatabases.h"
#include "weapons/Consumables.h"
#include "weapons/Grenades.h"
#include "weapons/WeaponsSettings.h"

#include <cmath>
#include <cstdio>

namespace app {

namespace {

using inventory::EWeaponType;
using platform::Key;

/// Follows a point on the enemy with the crosshair, as it will be drawn in the next frame.
template <class F>
class Tracker {
public:
    Tracker(Range& range, F point) : _range(range), _point(point) {}

    /// Must be called before each frame.
    void operator()() {
        // The view is turned one frame ahead of the point, by adding how far the point's angle has
        // moved since the last call. If the point was at 10 degrees then and is at 12 now, and the
        // view is already at 12, the offset is 0 and the view goes on to 14. The horizontal angle
        // wraps round and needs DeltaAngle; for the vertical one a plain difference is enough.
        const core::Vector2 offset = _range.AngleTo(_point());
        const core::Vector2 angle = _range.View() + offset;
        const core::Vector2 last = std::exchange(_last, angle);
        _range.Turn(offset + core::Vector2{core::DeltaAngle(last.x, angle.x), angle.y - last.y});
    }

private:
    Range& _range;
    F _point;
    // Until the first call this is the view and not an angle to the point, so that call adds the
    // offset twice and the next one takes the excess back. The aim needs a few frames before a
    // shot.
    core::Vector2 _last = _range.View();
};

constexpr double FlightSeconds = 0.2; // online, this includes the way to the server

/// Follows a point on the enemy, and shoots once. Returns whether this hit the enemy, and whether it was a head shot.
template <class F>
std::pair<bool, bool> ShootAt(Range& range, F point, double secondsBefore) {
    Tracker track(range, point);
    range.Load(5);
    // With std::ref, all three calls work on the same tracker. A copy would start again from an
    // old angle, and mistake the difference for a movement of the point.
    range.Play(secondsBefore, std::ref(track));
    // Read after the aiming, so that a late hit of an earlier shot does not count for this one.
    const int hits = range.hits;
    const int heads = range.heads;
    range.Hold(Key::MouseLeft, true);
    range.Play(range.frameSeconds, std::ref(track));
    range.Hold(Key::MouseLeft, false);
    range.Play(FlightSeconds, std::ref(track));
    // One shot may raise a counter by more than one, but is reported as a single hit.
    return {range.hits > hits, range.heads > heads};
}

void PrintShotsAtRunners(Range& range) {
    const int shotsEach = range.IsOnline() ? 2 : 5; // online, each takes a second
    const auto chest = [&] {
        return range.Of<battle::BodyView>(range.enemy).BodyObject->Position() + core::Vector3(0, 1.1f, 0);
    };
    struct Row {
        float metres;
        int hits = 0;
        int shots = 0;
    };
    // The totals are kept per distance, over all guns.
    Row rows[] = {{16}, {8}};
    for (const inventory::WeaponItem& weapon : range.Get<inventory::InventoryDatabase>().Weapons) {
        const bool isGun = weapon.Type != EWeaponType::Melee && weapon.Type != EWeaponType::Fists;
        if (!isGun || weapon.Type == EWeaponType::RocketLauncher) {
            continue;
        }
        range.Draw(weapon.ParentId);
        for (Row& row : rows) {
            range.FaceEnemy(row.metres);
            range.SetEnemyRunning(true);
            for (int shot = 0; shot < shotsEach; ++shot) {
                // The time before the shot grows from 1 s to 1.13 s, 1.26 s and so on, so that the
                // shots catch the runner at different points of the run.
                row.hits += ShootAt(range, chest, 1 + 0.13 * shot).first;
                ++row.shots;
            }
            range.SetEnemyRunning(false);
        }
    }
    for (const Row& row : rows) {
        std::printf("shots at runners, %2.0f m     %4d of %d hit\n", row.metres, row.hits, row.shots);
    }
}

void PrintHeadShots(Range& range) {
    const core::Vector3 face[] = {{0, 0.085f, 0.2f}, {0, 0.13f, 0.21f}}; // mouth and nose
    constexpr float Beside = 0.42f;                                      // metres from the middle of the head
    // These references are used until the last shot, so the enemy must keep the same body during
    // the whole trial.
    const auto& body = *range.Of<battle::BodyView>(range.enemy).BodyObject;
    const platform::SceneObject& head = *body.FindInChildren("Head");
    int heads = 0;
    int others = 0;
    for (const float turn : {-60.0f, 0.0f, 60.0f}) {
        range.FaceEnemy(10);
        range.Place(range.enemy, range.Of<physics::PhysTransform>(range.enemy).Position(), turn - 90);
        for (const core::Vector3& point : face) {
            heads += ShootAt(
                         range, [&] { return head.ToWorld(point); }, 0.6)
                         .second;
        }
        for (const float side : {-Beside, Beside}) {
            // This offset is in world space and stays the same for all three turns, while the
            // points on the face turn with the head. As above, only head shots are added, so a
            // bullet that hits another part of the body does not count.
            others += ShootAt(
                          range,
                          [&] {
                              return head.ToWorld({0, 0.2f, 0}) + core::Vector3(0, 0, side);
                          },
                          0.6)
                          .second;
        }
    }
    std::printf("shots at mouth and nose    %4d of 6 are head shots; next to the head, %d of 6\n", heads, others);
}

void PrintThirdPerson(Range& range) {
    constexpr float Beside = 0.6f;        // metres from the middle of the body
    constexpr float MaxToRunners = 16;    // metres
    constexpr double SecondsBefore = 0.6; // to aim
    const platform::SceneObject& body = *range.Of<battle::BodyView>(range.enemy).BodyObject;
    const auto shoot = [&](float side) {
        const auto point = [&] { return body.Position() + core::Vector3(0, 1.1f, side); };
        return ShootAt(range, point, SecondsBefore).first;
    };
    int hits = 0;
    int shots = 0;
    int others = 0;
    // Each distance adds two shots beside the enemy, which makes the 10 in the printed text; a
    // change of this list has to change that number too. Runners are tried at 4, 8 and 16 m, so
    // there are 5 + 3 = 8 shots at the enemy.
    for (const float distance : {4.0f, 8.0f, 16.0f, 30.0f, 40.0f}) {
        range.FaceEnemy(distance);
        others += shoot(-Beside) + shoot(Beside);
        for (const bool isRunning : {false, true}) {
            if (!isRunning || distance <= MaxToRunners) {
                range.SetEnemyRunning(isRunning);
                hits += shoot(0);
                ++shots;
            }
        }
        range.SetEnemyRunning(false);
    }
    std::printf("shots in third person      %4d of %d hit; next to the enemy, %d of 10\n", hits, shots, others);
}

/// Aims at the enemy in third person, raises and lowers the sights, and shoots after both, without moving the mouse.
void PrintSightsInThirdPerson(Range& range) {
    constexpr double SecondsToAim = 0.6;
    constexpr double SecondsToRest = 0.3; // until the recoil is over
    const platform::SceneObject& body = *range.Of<battle::BodyView>(range.enemy).BodyObject;
    // No tracker runs here, so a hit shows that raising or lowering the sights has left the
    // crosshair on the enemy.
    const auto shoot = [&] {
        const int before = range.hits;
        range.Press(Key::MouseLeft);
        range.Play(FlightSeconds);
        return range.hits > before;
    };
    int raised = 0;
    int lowered = 0;
    int tries = 0;
    for (const float distance : {3.0f, 4.0f, 6.0f, 8.0f, 12.0f, 16.0f, 30.0f, 40.0f}) {
        range.FaceEnemy(distance);
        range.Load(5);
        range.Play(SecondsToAim, Tracker(range, [&] { return body.Position() + core::Vector3(0, 1.1f, 0); }));
        range.Hold(Key::MouseRight, true);
        // The game gets a single frame to notice the button before the shot, so the shot falls
        // into the change of the sights and not after it.
        range.Frame();
        raised += shoot();
        range.Play(SecondsToRest);
        range.Hold(Key::MouseRight, false);
        range.Frame();
        lowered += shoot();
        ++tries;
    }
    std::printf("after a right click there  %4d of %d hit; after the release, %d of %d\n", raised, tries, lowered,
                tries);
}

void PrintGrenadesInThirdPerson(Range& range) {
    constexpr float Ground = 0.3f; // height at which a grenade has landed
    auto& entities = range.Judge().Get<core::EntitiesContext>();
    float most = 0;
    for (const float pitch : {0.0f, 20.0f, 45.0f}) {
        range.FaceEnemy(30);
        // Turn is relative, so the current pitch is subtracted: from 5 degrees, a turn by 15 leads
        // to 20.
        range.Turn({0, pitch - range.View().y});
        range.Play(0.2);
        const platform::SceneObject& camera = range.Get<battle::IMainCameraProvider>().Get().Object();
        // Copied before the throw, so that later movements of the camera do not shift the line
        // that the grenade is measured against.
        const core::Vector3 from = camera.Position();
        const core::Vector3 right = camera.Right();
        range.Do(match::SetConsumableCommand{range.self,
                                             {.ConsumableId = inventory::ItemsConst::Grenade,
                                              .UseState = weapons::EConsumableState::Ready,
                                              .Quantity = 1,
                                              .CurrentUsesCount = 1}});
        range.Press(Key::G);
        const auto hasLanded = [&] {
            for (auto&& [id, grenade] : entities.All<weapons::Grenade>()) {
                const core::Vector3& place = entities.Get<physics::PhysTransform>(id)->Position();
                if (place.y() < Ground) {
                    // The product with the right-hand direction drops height and range: a grenade
                    // that lands 20 m ahead and 0.5 m to the left gives 0.5.
                    most = std::max(most, std::abs((place - from).dot(right)));
                    return true;
                }
            }
            return false;
        };
        // The condition runs first and updates the maximum itself. If no grenade lands in time,
        // the result becomes infinite and stays so through the later throws.
        most = range.Until(hasLanded) ? most : INFINITY;
        // A grenade that still lay on the ground would count as landed at once in the next round.
        range.Play(3); // until it has exploded
    }
    std::printf("grenades in third person    %.1f m beside the crosshair at most\n", most);
}

void PrintReloads(Range& range) {
    int reloads = 0;
    int tries = 0;
    for (const char* weapon : {"Weapon.Spearhead", "Weapon.Strip"}) {
        range.Draw(inventory::ItemId(weapon));
        for (const double secondsHeld : {0.0, 0.15, 0.5}) { // the trigger, after R
            // Starts with a full magazine and fires for 0.7 s, so that there is something to
            // reload when R is pressed with the trigger still down.
            range.Load(range.Gun().MagazineMax);
            range.Hold(Key::MouseLeft, true);
            range.Play(0.7);
            range.Press(Key::R);
            range.Play(secondsHeld);
            range.Hold(Key::MouseLeft, false);
            range.Play(4);
            reloads += range.Gun().MagazineAmount == range.Gun().MagazineMax;
            ++tries;
        }
    }
    std::printf("R while shooting           %4d of %d magazines are full afterwards\n", reloads, tries);
}

} // namespace

void PrintShooting(Range& range) {
    auto& settings = range.Judge().Get<weapons::WeaponsSettings>();
    settings.AccuracyEnabled = false; // otherwise, chance would decide
    range.Draw(inventory::ItemId("Weapon.Spearhead"));
    PrintShotsAtRunners(range);
    PrintHeadShots(range);
    // The same key switches to third person here and back again below, so the two presses have to
    // stay paired round the three trials.
    range.Press(Key::V);
    PrintThirdPerson(range);
    PrintSightsInThirdPerson(range);
    PrintGrenadesInThirdPerson(range);
    range.Press(Key::V);
    PrintReloads(range);
    settings.AccuracyEnabled = true;
}

} // namespace app
