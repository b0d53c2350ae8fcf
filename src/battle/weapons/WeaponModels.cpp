#include "battle/weapons/WeaponModels.h"

#include "core/text/EnumName.h"
#include "platform/animation/Soldier.h"
#include "platform/effects/Ribbons.h"
#include "shell/resources/WeaponLooks.h"

namespace battle {

namespace {

using platform::SceneObject;
using weapons::EArmsType;

struct WeaponModel {
    const char* weapon;
    float kick = 0;              // metres back
    float climb = 0;             // degrees up
    float seconds = 0;           // of the kick
    core::Vector3 leftHand = {}; // from where it holds a rifle
    float edge = 0;              // metres from the hand to where a blade leaves its trail
    float flash = 1;             // how large, measured by the effect
};

/// How a gun without a magazine is loaded.
struct Loading {
    const char* weapon;
    const char* motion;
    const char* round;  // what the left hand brings
    core::Vector3 held; // from the hand
};

constexpr const char* RoundName = "Round";
const Loading Loadings[] = {
    {"Weapon.A45", "Reload Cylinder", "Cartridges", {0, 0.01f, 0.1f}},
    {"Weapon.Strip", "Reload Open", "Shell", {0, 0.03f, 0.09f}},
    {"Weapon.Cavalier", "Reload Tube", "Warhead", {0, 0.09f, -0.1f}},
};

const Loading* LoadingOf(const WeaponModel& model) {
    const auto found = std::ranges::find(Loadings, std::string_view(model.weapon), &Loading::weapon);
    return found == std::end(Loadings) ? nullptr : found;
}

const core::Vector3 AtHandle(0.005f, -0.035f, -0.235f);

const WeaponModel Models[] = {
    {"Weapon.Spearhead", 0.035f, 2.2f, 0.12f},
    {"Weapon.FX200", 0.03f, 9, 0.18f, AtHandle, 0, 0.7f},
    {"Weapon.A45", 0.05f, 20, 0.34f, AtHandle, 0, 1.1f},
    {"Weapon.Strip", 0.085f, 10, 0.36f, {}, 0, 1.4f},
    {"Weapon.Liberator", 0.11f, 8, 0.45f, {}, 0, 1.5f},
    {"Weapon.Stinger", 0.022f, 1.6f, 0.08f, {}, 0, 0.65f},
    {"Weapon.HeavyRain", 0.04f, 1.8f, 0.12f, {}, 0, 1.2f},
    {"Weapon.Cavalier", 0.12f, 7, 0.5f, {0, -0.08f, 0}, 0, 1.6f},
    {"Weapon.MeleeCombatKnife", 0, 0, 0, {}, 0.3f},
    {"Weapon.MeleeKatana", 0, 0, 0, {}, 0.65f},
    {"Weapon.MeleeSledgehammer", 0, 0, 0, {}, 0.52f},
};

std::string_view LooksOf(const WeaponModel& model) {
    return shell::LooksOfWeapon(inventory::ItemId(model.weapon));
}

std::string NameIn(const std::string& weapon, EArmsType armsType) {
    return weapon + (armsType == EArmsType::Fps ? ".FPS" : ".TPS");
}

WeaponRecoilSettings RecoilOf(const WeaponModel& model, EArmsType armsType) {
    static const core::CustomCurve kick({{0, 0, 0, 9}, {0.18f, 1, 0, 0}, {1, 0, 0, 0}});
    // What is held before the eyes moves less than what is seen from afar.
    const float share = armsType == EArmsType::Fps ? 1.1f : 1.4f;
    return {kick, model.seconds, {0, 0, -model.kick * share}, {-model.climb * share, 0, 0}};
}

void Build(SceneObject& object, const WeaponModel& model, EArmsType armsType) {
    const bool isOwn = armsType == EArmsType::Fps;
    platform::BuildWeapon(object, LooksOf(model), isOwn ? platform::Detail::Close : platform::Detail::Far);
    if (model.edge > 0) {
        SceneObject& edge = object.AddChild("Trail");
        edge.SetLocalPosition({0, 0, model.edge});
        edge.Add<platform::Trail>(platform::EffectBook::OfGame().Ribbons.At(isOwn ? "Own blade" : "Blade"));
        edge.SetActive(false);
    }
    WeaponIKInfo info;
    if (const Loading* loading = LoadingOf(model)) {
        SceneObject& round = object.AddChild(RoundName);
        platform::BuildWeapon(round, loading->round, isOwn ? platform::Detail::Close : platform::Detail::Far);
        round.SetLocalPosition(loading->held);
        round.SetActive(false);
        info.Reloading = loading->motion;
    }
    info.AimTransform = object.FindBelow("Muzzle");
    info.Recoil = RecoilOf(model, armsType);
    // On bodies, the motions know where the left hand belongs.
    info.LeftHandPosOffset = isOwn ? model.leftHand : core::Vector3();
    constexpr float OwnFlash = 0.4f; // or it would hide the enemy
    object.Add<PlayerWeaponView>(info, model.flash * (isOwn ? OwnFlash : 1));
}

} // namespace

void PlayerWeaponView::OnCreated() {
    _muzzle = Object().FindBelow("Muzzle");
    _caseEjector = Object().FindBelow("CaseEjector");
    _trail = Object().FindBelow("Trail");
    _round = Object().FindBelow(RoundName);
    _roundInHand = _round ? _round->LocalPosition() : core::Vector3();
    _renderers = Object().AllBelow<platform::MeshView>();
}

void PlayerWeaponView::SetFlash(const platform::Effect& flash) {
    if (!_muzzle || std::exchange(_flashLooks, &flash) == &flash) {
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
        _round->SetPositionAndRotation(hand->ToWorld(_roundInHand), hand->Rotation());
    }
}

void PlayerWeaponView::ShowShot(float scale) {
    if (_flash && Object().IsActive()) { // or it would flash when the weapon is next seen
        _flash->scale = _flashScale * scale;
        _flash->Play();
    }
}

void PlayerWeaponView::ShowMeleeAttackTrail(float visibility) {
    constexpr float Least = 0.2f;
    if (_trail) {
        _trail->SetActive(visibility > Least);
    }
}

WeaponTemplates::WeaponTemplates(platform::Host& host) : _templates(host.Templates()) {
    for (const EArmsType armsType : {EArmsType::Fps, EArmsType::Tps}) {
        _templates.Register(NameIn("Weapon.Fist", armsType), [](SceneObject& object) {
            object.Add<PlayerWeaponView>(WeaponIKInfo()); // nothing to be seen
        });
    }
    for (const WeaponModel& model : Models) {
        const std::string name = model.weapon;
        for (const EArmsType armsType : {EArmsType::Fps, EArmsType::Tps}) {
            _templates.Register(NameIn(name, armsType),
                                [&model, armsType](SceneObject& object) { Build(object, model, armsType); });
        }
        _templates.Register(name + ".LOOT",
                            [&model](SceneObject& object) { platform::BuildWeapon(object, LooksOf(model)); });
    }
}

std::string WeaponTemplates::NameOf(const inventory::ItemId& weapon, EArmsType armsType) const {
    const std::string name = NameIn(weapon.ToText(), armsType);
    return _templates.Has(name) ? name : NameIn(Models[0].weapon, armsType);
}

} // namespace battle
