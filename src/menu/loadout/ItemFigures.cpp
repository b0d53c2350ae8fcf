#include "menu/loadout/ItemFigures.h"

#include "core/math/QuaternionUtility.h"
#include "inventory/ItemsConst.h"
#include "menu/arsenal/AbilityFigures.h"
#include "platform/animation/Animator.h"
#include "platform/animation/Soldier.h"
#include "platform/effects/ParticleSystem.h"

#include <cmath>

namespace menu {

using namespace platform;
using core::Vector3;
using inventory::ItemId;
namespace Items = inventory::ItemsConst;

namespace {

SceneObject& AddItem(SceneObject& parent, const ItemId& item, const Vector3& position, float size) {
    SceneObject& thing = parent.AddChild(item.ToText());
    BuildWeapon(thing, item.ToText()); // Detail::Close would add screws and grooves, which don't suit a vest
    thing.SetLocalPosition(position);
    thing.SetLocalScale({size, size, size});
    return thing;
}

ParticleSystem& AddEffect(SceneObject& parent, EffectName name) {
    return parent.AddChild(name.text).Add<ParticleSystem>(EffectLibrary::Shared().GetEffect(name));
}

/// Repeatedly throws an item into the yard, where it explodes.
class Thrower final : public Component {
public:
    explicit Thrower(const ItemId& item)
        : _inHand(AddItem(*Object().FindInChildren("LeftHand"), item, {0, 0.05f, 0.03f}, InHand)),
          _flying(AddItem(Object(), item, {}, 1)),
          _blast(AddEffect(Object(), "Explosion")) {
        _flying.SetActive(false);
    }

    void OnAnimate(float deltaSeconds) override {
        const float before = std::exchange(_seconds, _seconds + deltaSeconds);
        const auto isNow = [&](float moment) { return before < moment && moment <= _seconds; };
        if (isNow(Begin)) {
            Object().Get<Animator>().Trigger(Items::Grenade.ToText());
        }
        if (isNow(Release)) {
            _from = Object().ToLocal(_inHand.Position());
        }
        if (isNow(Land)) {
            _blast.Burst(Object().ToWorld(Goal));
        }
        if (_seconds > Again) {
            _seconds = 0;
        }
        _inHand.SetActive(_seconds < Release || _seconds > Land + 1);
        _flying.SetActive(_seconds >= Release && _seconds < Land);
        const float share = (_seconds - Release) / (Land - Release);
        const float rise = 4 * Height * share * (1 - share);
        _flying.SetLocalPosition(_from + (Goal - _from) * share + Vector3(0, rise, 0));
        _flying.SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({0, 700 * share, 0}));
    }

private:
    static constexpr float InHand = 0.8f; // fraction of the item's full size
    static constexpr float Begin = 0.8f;  // seconds, like the next three
    static constexpr float Release = Begin + 0.42f;
    static constexpr float Land = Release + 1;
    static constexpr float Again = Land + 2.4f;
    static constexpr float Height = 1.6f;                // metres that the throw rises above a straight line
    inline static const Vector3 Goal{-2.4f, 0.1f, 8.6f}; // in front of the containers in the yard

    SceneObject& _inHand;
    SceneObject& _flying;
    ParticleSystem& _blast;
    Vector3 _from;
    float _seconds = 0;
};

/// Repeatedly recharges the vest with a battery.
class Charger final : public Component {
public:
    explicit Charger(const ItemId& item)
        : _inHand(AddItem(*Object().FindInChildren("LeftHand"), item, {0.05f, 0.05f, 0.04f}, 0.6f)) {}

    void OnAnimate(float deltaSeconds) override {
        constexpr float Again = 3.2f;
        constexpr float Filling = 2;
        _seconds = std::fmod(_seconds + deltaSeconds, Again);
        auto& animator = Object().Get<Animator>();
        animator.Set("SpeedMultiplier", 1 / Filling);
        animator.Set("IsShieldReloading", _seconds < Filling);
        _inHand.SetActive(animator.Get("BatteryInHand") > 0.5f);
    }

private:
    SceneObject& _inHand;
    float _seconds = 2.6f; // since the last charge began; starts high, so that the first charge follows soon
};

} // namespace

SceneObject& AddVest(SceneObject& soldier, const ItemId& vest) {
    SceneObject& worn = AddItem(*soldier.FindInChildren("Chest"), vest, {0, 0.24f, 0.015f}, 1);
    worn.SetLocalScale({1.16f, 1.1f, 1.75f});
    return worn;
}

void BuildItemFigure(SceneObject& figure, const ItemId& item, std::string_view skin) {
    BuildSoldier(figure, OwnUniform, Detail::Close, skin);
    if (item == Items::Battery) {
        AddVest(figure, Items::Armor);
        figure.Add<Charger>(item);
    } else if (item.ToText().starts_with("Armor.")) {
        AddVest(figure, item);
    } else {
        // Turns the soldier away from the camera, so that the throw goes into the yard.
        figure.SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({0, -120, 0}));
        figure.Add<Thrower>(item);
    }
}

} // namespace menu
