/*
 * Builds a yard with the player's soldier and two guards, and keeps the soldier's outfit, weapon
 * and vest in step with what the windows ask for. The constructor makes the room and camera, while
 * the player's soldier first appears with an outfit or a demonstration. Weapon and vest are
 * children of the soldier and go with it when it is replaced, so the setters check whether a kept
 * piece belongs to the present soldier. The mode setters only name a goal, which Framing
 * approaches frame by frame.
 */
#include "menu/Showroom.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "inventory/ItemsConst.h"
#include "menu/arsenal/AbilityFigures.h"
#include "menu/loadout/ItemFigures.h"
#include "platform/animation/Animator.h"
#include "platform/animation/Soldier.h"
#include "platform/drawing/Parts.h"
#include "platform/effects/EffectLibrary.h"
#include "shell/scenery/PropPlacements.h"
#include "shell/scenery/Skyline.h"

namespace menu {

using namespace platform;

namespace {

constexpr Color Other{0.91f, 0.25f, 0.20f};

/// Plays an animation every few seconds, so that the scene looks alive.
core::Routine Live(Animator& soldier, float firstSeconds) {
    constexpr float Blade = 4;
    co_await core::Seconds(firstSeconds);
    // Never returns; a round takes 15.5 seconds. The weapon type is read anew in each round, so a
    // change of weapon is followed without restarting the routine.
    for (;;) {
        if (soldier.Get("Weapon Type") == Blade) {
            soldier.Trigger("MeleeAttack1");
        } else {
            soldier.Set("IsReloading", 1);
            soldier.Trigger("Reload");
        }
        co_await core::Seconds(2);
        soldier.Set("IsReloading", 0);
        co_await core::Seconds(5);
        soldier.Set("Idle", 0); // aims the weapon
        co_await core::Seconds(2.5f);
        soldier.Set("Idle", 1);
        co_await core::Seconds(6);
    }
}

Animator& AddSoldier(Host& host, SceneObject& parent, const Color& team, Detail detail, std::string_view skin,
                     float firstSeconds) {
    SceneObject& soldier = parent.AddChild("Soldier");
    BuildSoldier(soldier, team, detail, skin);
    Animator& animator = soldier.Get<Animator>();
    animator.Set("Idle", 1);
    // The endless routine refers to the animator, so it is bound to the soldier's lifetime and
    // must not outlast it.
    host.Scheduler().Start(soldier.ActiveLifetime(), Live(animator, firstSeconds));
    return animator;
}

void AddGuard(Host& host, SceneObject& room, const core::Vector3& position, float yaw, const Color& team,
              float firstSeconds) {
    Animator& guard = AddSoldier(host, room, team, Detail::Far, {}, firstSeconds);
    guard.Object().SetLocalPosition(position);
    guard.Object().SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({0, yaw, 0}));
    BuildWeapon(guard.Object().FindInChildren("Grip")->AddChild("Rifle"), inventory::ItemsConst::Spearhead.ToText());
    guard.Set("Weapon Type", 1);
}

} // namespace

/// Moves the camera so that the soldier stays in the area that the windows leave free, on every screen size.
class Showroom::Framing final : public Component {
public:
    struct View {
        // UI units from the soldier to the centre of the screen; positive if the soldier is on the left.
        float aside;
        float distance; // metres
        float height;
    };
    static constexpr View Far{66, 4.5f, 1.2f};
    static constexpr View CloseUp{0, 3.1f, 1.32f};
    static constexpr View Show{0, 4.1f, 1.13f};

    Framing(Host& host, Camera& camera) : _host(host), _camera(camera) {}

    View goal = Far;

    void OnUpdate(float deltaSeconds) override {
        constexpr float ApproachRate = 7;
        // Makes the approach independent of the frame rate: one step of 0.1 s covers about 50 % of
        // the way, and so do two steps of 0.05 s.
        const float share = 1 - std::exp(-ApproachRate * deltaSeconds);
        for (const auto part : {&View::aside, &View::distance, &View::height}) {
            _now.*part += (goal.*part - _now.*part) * share;
        }
        const Vector2 screen = _host.Interface().Screen();
        // Pixels per UI unit. The smaller ratio counts, so that the reference canvas fits in both
        // directions.
        const float unit = std::min(screen.x / Canvas::ReferenceSize.x, screen.y / Canvas::ReferenceSize.y);
        // Pixels per metre at the soldier's distance, from the visible height there. At 4.5 m and
        // 34 degrees about 2.75 m are visible, so a screen 1080 high has some 392 pixels per
        // metre. If a unit is one pixel, an `aside` of 66 then shifts the camera by 0.17 m.
        const float metre = screen.y / (2 * _now.distance * std::tan(_camera.fieldOfView / 2 * core::RadiansPerDegree));
        // Drifts 5 cm to either side, once in about 16 seconds.
        const float sway = 0.05f * std::sin(static_cast<float>(_host.Clock().GameSeconds()) * 0.4f);
        // The camera looks along -z, so a smaller x moves it to the right.
        Object().SetLocalPosition({sway - _now.aside * unit / metre, _now.height, _now.distance});
    }

private:
    Host& _host;
    Camera& _camera;
    // Equal to the first goal, so the camera doesn't travel when the room appears.
    View _now = Far;
};

Showroom::Showroom(Host& host, const core::IConfigReader& reader, const shell::ILocalPlayerProfileStorage& profile,
                   const meta::ILoadoutSettingsProvider& loadout, const meta::ILoadoutWeaponAttachmentStorage& parts,
                   const inventory::IWeaponItemsDatabase& weapons,
                   const shell::IWeaponAttachmentsViewApplicator& attachmentViews)
    : _host(host),
      _profile(profile),
      _loadout(loadout),
      _parts(parts),
      _weapons(weapons),
      _attachmentViews(attachmentViews),
      _room(host.Tree().Add("Showroom")) {
    EffectLibrary::Shared(); // generates the effect textures now, while the load screen is visible
    host.Graphics().expectsTextureCameras = true;
    SceneObject& room = *_room;
    SceneObject& sun = room.AddChild("Sun");
    sun.SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({28, 140, 0}));
    Sun& light = sun.Add<Sun>();
    light.shadowReach = 14;
    light.center = core::Vector3(0, 0, -6); // fixed, so that the shadows of static objects are drawn only once

    SceneObject& eye = room.AddChild("Camera");
    eye.SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({2, 180, 0}));
    Camera& camera = eye.Add<Camera>();
    camera.fieldOfView = 34;
    _framing = &eye.Add<Framing>(host, camera);

    // One metre thick and centred half a metre down, so its top is at height 0, where the soldiers
    // stand.
    AddPart(room, {0, -0.5f, 0}, {80, 1, 80}, Meshes::Box(),
            {.color = {0.52f, 0.53f, 0.54f}, .pattern = Pattern::Slabs, .isStatic = true});
    shell::AddProps(room, reader.GetData<shell::Scenery>("Showroom").Things);
    shell::AddSkyline(room, 170);

    // The first delays of 7 and 1 seconds, and 4 for the player's soldier, keep the figures from
    // moving in unison.
    AddGuard(host, room, {-1.5f, 0, -7.5f}, -35, OwnUniform, 7);
    AddGuard(host, room, {2.6f, 0, -9}, 50, Other, 1);

    SceneObject& base = room.AddChild("Own soldier");
    base.SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({0, -18, 0}));
    _turner = &base.Add<DragTargetBehaviour>();
    // The soldier turns only when it is dragged.
    _turner->autoRotationSpeed = 0;
}

void Showroom::SetCurrentSkinAndWeapon() {
    const meta::LoadoutSettingsData& loadout = _loadout.Get();
    // The figure comes first, since weapon and vest are attached to it.
    SetFigure(_profile.SkinName());
    SetWeapon(loadout.PrimaryWeapon.IsNull() ? loadout.SecondaryWeapon : loadout.PrimaryWeapon);
    SetVest(loadout.Armor);
}

void Showroom::SetSkin(const std::string& skin) {
    SetFigure(skin);
    SetVest({}); // a vest would hide half of the outfit
}

void Showroom::SetFigure(const std::string& skin) {
    constexpr float QuietSeconds = 4;
    // Perform stores a name here that no outfit has, so the first outfit after a demonstration
    // always gets a new soldier.
    if (_soldier && skin == _skin) {
        return;
    }
    if (_soldier) {
        _soldier->Object().Destroy();
    }
    _skin = skin;
    _soldier = AddSoldier(_host, _turner->Object(), OwnUniform, Detail::Close, skin, QuietSeconds);
    // The new soldier has empty hands, so it is given the remembered weapon. Before any weapon was
    // set, the id is null and nothing happens.
    SetWeapon(_weaponId);
}

void Showroom::SetVest(const inventory::ItemId& vest) {
    // A vest that went with an earlier soldier doesn't count as worn. The same id is then put on
    // again instead of being skipped.
    const bool isWorn = _vest && _vest->IsDescendantOf(_soldier->Object());
    if (isWorn && vest == _vestId) {
        return;
    }
    if (isWorn) {
        _vest->Destroy();
    }
    _vestId = vest;
    if (!vest.IsNull()) {
        _vest = AddVest(_soldier->Object(), vest);
    }
}

void Showroom::SetWeapon(const inventory::ItemId& weapon) {
    // Without a soldier the request is dropped, not remembered: `_weaponId` is stored only further
    // down.
    if (weapon.IsNull() || !_soldier) {
        return;
    }
    std::vector<inventory::AttachmentId> fitted = IdsOf(_parts.GetAttachmentItems(weapon));
    const bool isInHand = _weapon && _weapon->IsDescendantOf(_soldier->Object());
    // The attachments are compared too, since they can change while the weapon stays the same.
    if (isInHand && weapon == _weaponId && fitted == _fitted) {
        return;
    }
    if (isInHand) {
        _weapon->Destroy();
    }
    // SetFigure passes `_weaponId` itself as `weapon`, so the member mustn't be cleared earlier in
    // this method.
    _weaponId = weapon;
    _fitted = std::move(fitted);
    _weapon = _soldier->Object().FindInChildren("Grip")->AddChild(weapon.ToText());
    BuildWeapon(*_weapon, weapon.ToText(), Detail::Close);
    _attachmentViews.ApplyAttachments(*_weapon, _fitted);
    shell::ShowLaserLine(*_weapon);
    const inventory::WeaponItem* item = _weapons.TryGet(weapon);
    // Selects the animations that fit the weapon. One that the database doesn't know gets type 1,
    // like the guards' rifles.
    _soldier->Set("Weapon Type", item ? static_cast<float>(item->AnimatorLayer) : 1);
}

void Showroom::Perform(const std::string& what, const Build& build) {
    const std::string name = "with " + what; // never equal to the name of an outfit
    if (_soldier && name == _skin) {
        return;
    }
    if (_soldier) {
        _soldier->Object().Destroy();
    }
    _skin = name;
    SceneObject& soldier = _turner->Object().AddChild("Soldier");
    build(soldier, _profile.SkinName());
    // `build` has to put an Animator on the object it is given, since the later calls work through
    // it.
    _soldier = soldier.Get<Animator>();
}

void Showroom::SetFarMode() {
    _framing->goal = Framing::Far;
}

void Showroom::SetCloseUpMode(float aside) {
    _framing->goal = Framing::CloseUp;
    // Callers count to the right, View counts to the left, hence the sign. It must follow the line
    // above, which overwrites the whole goal: 100 becomes -100, the camera moves left and the
    // soldier appears right of the centre.
    _framing->goal.aside = -aside;
}

void Showroom::SetShowMode(float aside) {
    _framing->goal = Framing::Show;
    _framing->goal.aside = -aside;
}

void Showroom::Dispose() {
    // Takes back what the constructor asked of the graphics.
    _host.Graphics().expectsTextureCameras = false;
    // Destroying the room also removes the camera, guards and soldier, which are all its
    // descendants.
    if (_room) {
        _room->Destroy();
    }
}

} // namespace menu
