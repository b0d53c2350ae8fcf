/*
 * Builds weapon models from the platform's shapes and drives their moving parts. WeaponTemplates
 * registers a builder for each shape in first person, in third person and as loot, and NameOf
 * picks the one for a weapon in hands. Build assembles the model and its named children, and
 * PlayerWeaponView finds those children again by name in OnCreated, so the names in both places
 * must match. Parts that a weapon lacks stay null, and the view's methods then do nothing.
 */
#include "battle/weapons/WeaponModels.h"

#include "core/text/EnumName.h"
#include "platform/animation/Weapons.h"
#include "platform/effects/Ribbons.h"

namespace battle {

namespace {

using platform::SceneObject;
using weapons::EArmsType;

using platform::WeaponShape;

constexpr const char* RoundName = "Round";

// The builders are registered under these names and looked up by them, so both sides have to go
// through this function.
std::string NameIn(const std::string& weapon, EArmsType armsType) {
    return weapon + (armsType == EArmsType::Fps ? ".FPS" : ".TPS");
}

// Turns a shape's kick into a movement back along z and a pitch. A climb of 2 gives a pitch of
// -2.2 in first person and -2.8 in third person.
WeaponRecoilSettings RecoilOf(const WeaponShape::Kick& felt, EArmsType armsType) {
    // The recoil peaks after 18% of its duration and is gone at the end: for a kick of 0.5
    // seconds, the peak is at 0.09 seconds.
    static const core::CustomCurve Kick({{0, 0, 0, 9}, {0.18f, 1, 0, 0}, {1, 0, 0, 0}});
    // First-person weapons move less than weapons that are seen from a distance.
    const float share = armsType == EArmsType::Fps ? 1.1f : 1.4f;
    return {Kick, felt.seconds, {0, 0, -felt.back * share}, {-felt.climb * share, 0, 0}};
}

void Build(SceneObject& object, const WeaponShape& shape, EArmsType armsType) {
    const bool isOwn = armsType == EArmsType::Fps;
    const platform::Detail detail = isOwn ? platform::Detail::Close : platform::Detail::Far;
    platform::BuildWeapon(object, shape.name, detail);
    if (shape.edge > 0) {
        SceneObject& edge = object.AddChild("Trail");
        edge.SetLocalPosition({0, 0, shape.edge});
        const platform::EffectLibrary& effects = platform::EffectLibrary::Shared();
        edge.Add<platform::Trail>(isOwn ? effects.GetRibbon("Own blade") : effects.GetRibbon("Blade"));
        // The trail stays hidden until ShowMeleeAttackTrail turns it on.
        edge.SetActive(false);
    }
    WeaponIKInfo info;
    if (const auto& loading = shape.loading) {
        SceneObject& round = object.AddChild(RoundName);
        platform::BuildWeapon(round, loading->round, detail);
        // The view later reads this position as the offset of the round from the hand, not from
        // the weapon.
        round.SetLocalPosition(loading->held);
        round.SetActive(false);
        info.Reloading = loading->motion;
    }
    info.AimTransform = object.FindInChildren("Muzzle");
    info.Recoil = RecoilOf(shape.kick, armsType);
    // Third-person animations already place the left hand correctly.
    info.LeftHandPosOffset = isOwn ? shape.leftHand : core::Vector3();
    constexpr float OwnFlash = 0.4f; // the player's own muzzle flash is smaller, so that it doesn't hide the enemy
    // The view is added last, after the children that its OnCreated looks for.
    object.Add<PlayerWeaponView>(info, shape.flash * (isOwn ? OwnFlash : 1));
}

} // namespace

void PlayerWeaponView::OnCreated() {
    _muzzle = Object().FindInChildren("Muzzle");
    _caseEjector = Object().FindInChildren("CaseEjector");
    _trail = Object().FindInChildren("Trail");
    _round = Object().FindInChildren(RoundName);
    // Has to be read before ShowRound first moves the round, which overwrites its local position.
    _roundInHand = _round ? _round->LocalPosition() : core::Vector3();
    _renderers = Object().FindAllInChildren<platform::MeshView>();
}

void PlayerWeaponView::SetFlash(const platform::Effect& flash) {
    // Effects are compared by address. Setting the same one again keeps the present particle
    // system, so a reused model doesn't gain a new one each time it is drawn.
    if (!_muzzle || std::exchange(_flashEffect, &flash) == &flash) {
        return;
    }
    if (_flash) {
        _flash->Destroy();
    }
    _flash = &_muzzle->Add<platform::ParticleSystem>(flash);
}

platform::SceneObject* PlayerWeaponView::Attachment(inventory::EAttachmentType type) const {
    return platform::FindWeaponPart(Object(), core::EnumName(type));
}

void PlayerWeaponView::ShowRound(const platform::SceneObject* hand) {
    if (!_round) {
        return;
    }
    _round->SetActive(hand != nullptr);
    if (hand) {
        // The round isn't a child of the hand, so it follows the hand only as often as this is
        // called.
        _round->SetPositionAndRotation(hand->ToWorld(_roundInHand), hand->Rotation());
    }
}

void PlayerWeaponView::ShowShot(float scale) {
    if (_flash && Object().IsActive()) { // otherwise it would flash when the weapon is next shown
        // Both scales multiply: an own weapon with a shape flash of 1 has 0.4, and a shot at a
        // scale of 0.35 then shows 0.14.
        _flash->scale = _flashScale * scale;
        _flash->Play();
    }
}

void PlayerWeaponView::ShowMeleeAttackTrail(float visibility) {
    constexpr float MinVisibility = 0.2f;
    if (_trail) {
        // A visibility of exactly 0.2 still hides the trail.
        _trail->SetActive(visibility > MinVisibility);
    }
}

WeaponTemplates::WeaponTemplates(platform::Host& host) : _templates(host.Templates()) {
    for (const EArmsType armsType : {EArmsType::Fps, EArmsType::Tps}) {
        _templates.Register(NameIn("Weapon.Fist", armsType), [](SceneObject& object) {
            object.Add<PlayerWeaponView>(WeaponIKInfo()); // fists need no model
        });
    }
    for (const WeaponShape& shape : platform::WeaponShapes()) {
        const std::string name(shape.name);
        for (const EArmsType armsType : {EArmsType::Fps, EArmsType::Tps}) {
            // The builder keeps a reference to the shape and runs later, so the shapes must live
            // as long as the templates.
            _templates.Register(NameIn(name, armsType),
                                [&shape, armsType](SceneObject& object) { Build(object, shape, armsType); });
        }
        _templates.Register(name + ".LOOT",
                            [&shape](SceneObject& object) { platform::BuildWeapon(object, shape.name); });
    }
}

std::string WeaponTemplates::NameOf(const inventory::ItemId& weapon, EArmsType armsType) const {
    const std::string name = NameIn(weapon.ToText(), armsType);
    // A weapon without a registered template takes the name of the shape that the platform assigns
    // to it, in the same arms type.
    return _templates.Has(name) ? name : NameIn(std::string(platform::ShapeOf(weapon.ToText()).name), armsType);
}

} // namespace battle
