/*
 * Defines how the effects on players look and how the shield fades. A look either names a pool
 * template, which VfxTemplates registers with its build function, or adds a material to the player
 * and needs no template. A shield built from its template carries a behaviour that OnUpdate drives
 * through fading in and out.
 */
#include "battle/abilities/VfxTemplates.h"

#include "core/math/QuaternionUtility.h"
#include "shell/scenery/AbilityAppearance.h"

namespace battle {

using platform::SceneObject;

namespace {

// Used both to register a template and to refer to it in the settings, so the two can't drift
// apart.
constexpr const char* ShieldTemplate = "VFX.Shield";
constexpr const char* HuntEyesTemplate = "VFX.HuntEyes";

void BuildShield(SceneObject& object) {
    shell::AddShield(object);
    object.Add<ShieldVfxBehaviour>();
}

} // namespace

namespace VfxLooks {

CharacterVfxSettings Shield() {
    return {.Id = CharacterVfxId("Shield"), .Visual = VfxTemplate{ShieldTemplate, EAttachPointKeys::BodyCenter}};
}

CharacterVfxSettings HuntEyes() {
    return {.Id = CharacterVfxId("HuntEyes"),
            .Mode = CharacterVfxAttachMode::WithoutLocalPlayer, // it would block the player's own view
            .Visual = VfxTemplate{HuntEyesTemplate, EAttachPointKeys::Head}};
}

CharacterVfxSettings Berserk() {
    return {.Id = CharacterVfxId("Berserk"), .Visual = VfxAddMaterial{shell::BerserkCoat}};
}

CharacterVfxSettings Invulnerability() {
    return {.Id = CharacterVfxId("Invulnerability"),
            .Visual = VfxAddMaterial{{{0.45f, 0.85f, 1, 0.16f}, platform::Pattern::Film, 0.9f}}};
}

} // namespace VfxLooks

VfxTemplates::VfxTemplates(platform::Host& host) {
    host.Templates().Register(ShieldTemplate, BuildShield);
    host.Templates().Register(HuntEyesTemplate, shell::AddHuntEyes);
}

// Starts from invisible, and shows that at once instead of waiting for the next update.
void ShieldVfxBehaviour::Activate() {
    _updateMode = UpdateMode::Activate;
    _activationTime = 0;
    Show();
}

// Starts from fully visible, even if the shield was still fading in. The callback runs when the
// fade-out ends; if Activate interrupts it, the callback is discarded when the fade-in ends.
void ShieldVfxBehaviour::Deactivate(std::function<void()> callback) {
    _updateMode = UpdateMode::Deactivate;
    _activationTime = 1;
    _deactivateCallback = std::move(callback);
}

void ShieldVfxBehaviour::OnUpdate(float deltaSeconds) {
    constexpr float Speed = 2; // fades per second
    // Fading out runs past zero: from 1 to -0.2 takes 0.6 seconds, the last 0.1 of them fully
    // dissolved. Fading in from 0 to 1 takes 0.5 seconds.
    constexpr float ActivationRim = -0.2f;
    if (_updateMode == UpdateMode::None) {
        return;
    }
    const bool isComing = _updateMode == UpdateMode::Activate;
    _activationTime = std::clamp(_activationTime + (isComing ? Speed : -Speed) * deltaSeconds, ActivationRim, 1.0f);
    Show();
    // The exact comparison works because clamp returns the limit itself once it is reached.
    if (_activationTime == (isComing ? 1 : ActivationRim)) {
        // The mode and the stored callback are reset before the call, so the callback may start a
        // new fade.
        _updateMode = UpdateMode::None;
        if (const auto callback = std::exchange(_deactivateCallback, {}); callback && !isComing) {
            callback();
        }
    }
}

void ShieldVfxBehaviour::Show() const {
    for (platform::MeshView* part : Object().FindAllInChildren<platform::MeshView>()) {
        // Values below zero count as zero: a time of 0.25 gives 0.75 dissolved, and -0.1 gives 1.
        part->material.dissolved = 1 - std::max(_activationTime, 0.0f);
    }
}

void AddJetpackEffects(SceneObject& chest) {
    for (const float side : {-0.1f, 0.1f}) {
        SceneObject& nozzle = chest.AddChild("Jet");
        nozzle.SetLocalPosition({side, 0.05f, -0.25f}); // below the jetpack
        nozzle.SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({90, 0, 0}));
        // The particle system is added first, because the effect keeps a reference to it.
        nozzle.Add<JetpackEffect>(
            nozzle.Add<platform::ParticleSystem>(platform::EffectLibrary::Shared().GetEffect("Jet")));
    }
}

} // namespace battle
