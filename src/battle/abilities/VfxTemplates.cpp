#include "battle/abilities/VfxTemplates.h"

#include "battle/map/Map.h"
#include "core/math/QuaternionUtility.h"

#include <cmath>
#include <numbers>

namespace battle {

using platform::Material;
using platform::SceneObject;

namespace {

constexpr const char* ShieldTemplate = "VFX.Shield";
constexpr const char* HuntEyesTemplate = "VFX.HuntEyes";

/// A part of a cylinder's wall before the body, to be seen from both sides.
std::shared_ptr<const platform::Mesh> Wall(float low, float high) {
    constexpr int Steps = 14;
    constexpr float Radius = 0.95f;
    constexpr float Angle = 130 * std::numbers::pi_v<float> / 180;
    platform::Mesh wall;
    for (int i = 0; i <= Steps; ++i) {
        const float angle = Angle * (static_cast<float>(i) / Steps - 0.5f);
        const float curl = 1 - 0.12f * std::pow(std::abs(angle) / (Angle / 2), 3.0f); // lower at the sides
        for (const float height : {low * curl, high * curl}) {
            const float x = std::sin(angle), z = std::cos(angle);
            wall.vertices.push_back({{Radius * x, height, Radius * z}, {x, 0, z}, {}});
        }
    }
    for (uint32_t i = 0; i < 2 * Steps; i += 2) {
        wall.indices.insert(wall.indices.end(), {i, i + 1, i + 2, i + 2, i + 1, i + 3});
        wall.indices.insert(wall.indices.end(), {i, i + 2, i + 1, i + 2, i + 3, i + 1});
    }
    return std::make_shared<const platform::Mesh>(std::move(wall));
}

void BuildShield(SceneObject& object) {
    constexpr float Low = -0.85f; // from the chest
    constexpr float High = 0.95f;
    constexpr float Rim = 0.035f;
    const platform::Color color{0.35f, 0.78f, 1, 0.08f};
    static const auto pane = Wall(Low, High);
    static const auto upperRim = Wall(High, High + Rim);
    static const auto lowerRim = Wall(Low - Rim, Low);
    AddPart(object, {}, {1, 1, 1}, pane, Material{color, platform::Pattern::Film, 0.9f});
    for (const auto& rim : {upperRim, lowerRim}) {
        AddPart(object, {}, {1, 1, 1}, rim, Material{{0.7f, 0.93f, 1, 0.85f}, platform::Pattern::Plain, 1});
    }
    object.Add<ShieldVfxBehaviour>();
}

void BuildHuntEyes(SceneObject& object) {
    for (const float side : {-0.08f, 0.08f}) {
        const Material glow{{1, 0.35f, 0.12f}, platform::Pattern::Plain, 1};
        AddPart(object, {side, 0.165f, 0.225f}, {0.026f, 0.04f, 0.016f}, platform::Meshes::Sphere(), glow);
        Material halo = glow;
        halo.color.a = 0.3f;
        AddPart(object, {side, 0.165f, 0.235f}, {0.042f, 0.056f, 0.022f}, platform::Meshes::Sphere(), halo);
    }
}

} // namespace

namespace VfxLooks {

CharacterVfxSettings Shield() {
    return {.Id = CharacterVfxId("Shield"), .Looks = VfxTemplate{ShieldTemplate, EAttachPointKeys::BodyCenter}};
}

CharacterVfxSettings HuntEyes() {
    return {.Id = CharacterVfxId("HuntEyes"),
            .Mode = CharacterVfxAttachMode::WithoutLocalPlayer, // whose own eyes would look at them from behind
            .Looks = VfxTemplate{HuntEyesTemplate, EAttachPointKeys::Head}};
}

CharacterVfxSettings Berserk() {
    return {.Id = CharacterVfxId("Berserk"),
            .Looks = VfxAddMaterial{{{1, 0.32f, 0.06f, 0.17f}, platform::Pattern::Film, 0.9f}}};
}

CharacterVfxSettings Invulnerability() {
    return {.Id = CharacterVfxId("Invulnerability"),
            .Looks = VfxAddMaterial{{{0.45f, 0.85f, 1, 0.16f}, platform::Pattern::Film, 0.9f}}};
}

} // namespace VfxLooks

VfxTemplates::VfxTemplates(platform::Host& host) {
    host.Templates().Register(ShieldTemplate, BuildShield);
    host.Templates().Register(HuntEyesTemplate, BuildHuntEyes);
}

void ShieldVfxBehaviour::Activate() {
    _updateMode = UpdateMode::Activate;
    _activationTime = 0;
    Show();
}

void ShieldVfxBehaviour::Deactivate(std::function<void()> callback) {
    _updateMode = UpdateMode::Deactivate;
    _activationTime = 1;
    _deactivateCallback = std::move(callback);
}

void ShieldVfxBehaviour::OnUpdate(float deltaSeconds) {
    constexpr float Speed = 2; // a second
    constexpr float ActivationRim = -0.2f;
    if (_updateMode == UpdateMode::None) {
        return;
    }
    const bool isComing = _updateMode == UpdateMode::Activate;
    _activationTime = std::clamp(_activationTime + (isComing ? Speed : -Speed) * deltaSeconds, ActivationRim, 1.0f);
    Show();
    if (_activationTime == (isComing ? 1 : ActivationRim)) {
        _updateMode = UpdateMode::None;
        if (const auto callback = std::exchange(_deactivateCallback, {}); callback && !isComing) {
            callback();
        }
    }
}

void ShieldVfxBehaviour::Show() const {
    for (platform::MeshView* part : Object().AllBelow<platform::MeshView>()) {
        part->material.dissolved = 1 - std::max(_activationTime, 0.0f);
    }
}

void AddJetpackEffects(SceneObject& chest) {
    for (const float side : {-0.1f, 0.1f}) {
        SceneObject& nozzle = chest.AddChild("Jet");
        nozzle.SetLocalPosition({side, 0.05f, -0.25f}); // below the pack
        nozzle.SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({90, 0, 0}));
        nozzle.Add<JetpackEffect>(
            nozzle.Add<platform::ParticleSystem>(*platform::EffectBook::OfGame().Effects.Find("Jet")));
    }
}

} // namespace battle
