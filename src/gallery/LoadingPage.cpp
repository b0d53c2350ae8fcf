/*
 * Builds two pages of first-person arms holding weapons, one with repeated reloading and one with
 * the arms at rest and aiming. Videos supplies a camera on a distant spot of its own for each
 * picture, and AddArms then hangs arms and weapon from the eye object above that camera. Reloading
 * is driven by a coroutine per weapon, whereas the other page sets each pose once. The animator
 * views live in a component on the arms, so references to them hold as long as that component
 * does.
 */
#include "gallery/LoadingPage.h"

#include "battle/cameras/CameraSettings.h"
#include "battle/players/animation/AnimatorViews.h"
#include "battle/weapons/WeaponModels.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "gallery/Yard.h"
#include "platform/animation/Soldier.h"
#include "platform/ui/Build.h"

namespace gallery {

using namespace platform;

namespace {

struct Gun {
    const char* weapon;
    int layer; // animation layer
    float seconds;
};

constexpr Gun Guns[] = {{"Weapon.Spearhead", 1, 2.2f}, {"Weapon.FX200", 2, 1.4f},     {"Weapon.A45", 2, 1.8f},
                        {"Weapon.Strip", 3, 0.5f},     {"Weapon.HeavyRain", 1, 4.8f}, {"Weapon.Cavalier", 1, 2.4f}};

// Aims refers to these entries by position, so inserting or reordering them changes which weapon
// is shown with which sight.
constexpr Gun Held[] = {{"Weapon.Spearhead", 1, 1},
                        {"Weapon.FX200", 2, 1},
                        {"Weapon.A45", 2, 1},
                        {"Weapon.Strip", 3, 1},
                        {"Weapon.Liberator", 1, 1},
                        {"Weapon.Stinger", 1, 1},
                        {"Weapon.HeavyRain", 1, 1},
                        {"Weapon.Cavalier", 1, 1},
                        {"Weapon.MeleeCombatKnife", 4, 1},
                        {"Weapon.MeleeSledgehammer", 4, 1}};

/// A weapon from `Held`, given by its index, and the sight that the player aims through.
struct Aimed {
    // Used without a range check: 0 is the Spearhead, 4 the Liberator and 7 the Cavalier.
    int gun;
    const char* optic = "";
    const char* attachment = "";
    // A reference, so the id it is bound to must outlast the table.
    const battle::CameraId& camera = battle::CameraIds::Aim;
};

const Aimed Aims[] = {{0},
                      {1},
                      {2},
                      {3},
                      {5},
                      {6},
                      {7},
                      {0, "HoloOptic", "Spearhead.Optic.Holo"},
                      {7, "HoloOptic", "Cavalier.Optic.Holo"},
                      {4, "TacticalOptic", "Liberator.Optic.Tactical", battle::CameraIds::TacticalAim}};

core::Routine Load(battle::HandsAnimatorView& hands, float seconds) {
    constexpr float Shells = 1.8f; // extra seconds for guns that are loaded shell by shell
    // Runs until the lifetime given to the scheduler ends, and uses the hands after every wait, so
    // they must exist as long.
    for (;;) {
        co_await core::Seconds(0.5f);
        hands.StartReload(1);
        // A duration below one second marks loading shell by shell: 0.5 becomes 2.3 seconds, while
        // 2.2 is used unchanged.
        co_await core::Seconds(seconds < 1 ? seconds + Shells : seconds);
        hands.StopReload(1);
        co_await core::Seconds(0.5f);
    }
}

/// Owns the object that animates a pair of arms, as long as the arms exist.
struct Loader final : Component {
    std::unique_ptr<battle::HandsAnimatorView> hands;
};

// The arms become siblings of the camera, not its children. Moving the camera locally, as
// BuildHands does, therefore shifts the view against the arms.
battle::HandsAnimatorView& AddArms(Host& host, SceneObject& eye, const battle::WeaponTemplates& weapons, const Gun& gun,
                                   std::string_view optic = {}) {
    constexpr int BladeLayer = 4;
    SceneObject& arms = eye.AddChild("Arms");
    BuildArms(arms, {0.16f, 0.46f, 0.93f});
    arms.Add<battle::FPSCharacterIK>();
    // Blades go straight into the right hand, other weapons onto the grip. Both are parts of the
    // arms, so BuildArms must have run.
    SceneObject& weapon =
        host.Templates().Create(weapons.NameOf(inventory::ItemId(gun.weapon), weapons::EArmsType::Fps),
                                *arms.FindInChildren(gun.layer == BladeLayer ? "RightHand" : "Grip"));
    FitWeapon(weapon, "Optic", optic);
    // The hand positions come from the weapon, so this has to wait until the weapon exists.
    arms.Get<battle::FPSCharacterIK>().WeaponIKInfo = weapon.Get<battle::PlayerWeaponView>().IKInfo();
    Loader& loader = arms.Add<Loader>();
    // The view is held by pointer, and the reference returned below stays valid until the loader
    // is destroyed or gets another view.
    loader.hands = std::make_unique<battle::HandsAnimatorView>(arms);
    loader.hands->SetCurrentWeapon(weapon, gun.seconds);
    loader.hands->SetLayer(gun.layer);
    return *loader.hands;
}

/// Rows of camera images on the screen. Each camera films a place of its own.
class Videos {
public:
    Videos(Host& host, int perRow, core::Vector2 size)
        : _host(host),
          _perRow(perRow),
          _size(size),
          _rows(AddStack(AddCanvas(host.Tree(), host.Interface()),
                         Placement::Middle({static_cast<float>(perRow) * (size.x + Gap), 0}), Direction::Down, Gap)) {
        AddYard(host.Tree());
    }

    Camera& Add() {
        constexpr float Apart = 60; // metres, so that no camera sees another's arms
        SceneObject& eye = _host.Tree().Add("Eye");
        // The first eye stands at x = 60, the second at 120, and so on; the counter is increased
        // only further down.
        eye.SetPosition({Apart * static_cast<float>(_count + 1), 1.6f, 0});
        Camera& camera = eye.AddChild("Camera").Add<Camera>();
        camera.fieldOfView = 60;
        // The texture has three times the shown size in both directions, so 400 by 300 is drawn as
        // 1200 by 900 and scaled down, which smooths edges.
        camera.target = std::make_shared<Texture>(
            Texture{static_cast<int>(_size.x) * 3, static_cast<int>(_size.y) * 3, Texture::Kind::Camera});
        // The old count decides: with three per row, the first, fourth and seventh picture open a
        // new row. The very first call always does, so _row is set before it is used.
        if (_count++ % _perRow == 0) {
            _row = &AddStack(_rows, Placement::Top(_size.y), Direction::Right, Gap);
        }
        AddImage(*_row, Placement::Middle(_size), Sprite::Of(camera.target), Color{});
        return camera;
    }

private:
    static constexpr float Gap = 8;

    Host& _host;
    const int _perRow;
    const core::Vector2 _size;
    Stack& _rows;
    Stack* _row = nullptr;
    int _count = 0;
};

} // namespace

void BuildLoading(Host& host) {
    const battle::WeaponTemplates weapons(host);
    Videos films(host, 3, {400, 300});
    for (const Gun& gun : Guns) {
        Camera& camera = films.Add();
        // The parent of the camera is the eye object, where the arms belong.
        battle::HandsAnimatorView& hands = AddArms(host, *camera.Object().Parent(), weapons, gun);
        host.Scheduler().Start(camera.Object().ActiveLifetime(), Load(hands, gun.seconds));
    }
}

void BuildHands(Host& host) {
    const battle::WeaponTemplates weapons(host);
    const core::ConsoleConfigReader records(core::DataPath("Configs"));
    const auto lenses = records.GetData<battle::CameraLenses>();
    const auto scopes = records.GetData<battle::AimCameraConfig>();
    // Ten held weapons and ten aimed ones fill four rows of five.
    Videos films(host, 5, {248, 140});
    for (const Gun& gun : Held) {
        AddArms(host, *films.Add().Object().Parent(), weapons, gun);
    }
    for (const Aimed& aimed : Aims) {
        Camera& camera = films.Add();
        // Replaces the 60 degrees set by Videos with the lens of the chosen camera.
        camera.fieldOfView = lenses.Of(aimed.camera).FieldOfView;
        // Moves the camera to the sight; an attachment without a recorded offset leaves it at the
        // eye.
        camera.Object().SetLocalPosition(
            scopes.GetAimOffset(inventory::AttachmentId(aimed.attachment)).value_or(core::Vector3()));
        AddArms(host, *camera.Object().Parent(), weapons, Held[aimed.gun], aimed.optic).SetAimingState(true);
    }
}

} // namespace gallery
