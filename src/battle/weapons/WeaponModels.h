#pragma once

#include "battle/weapons/WeaponViews.h"
#include "inventory/ItemIds.h"
#include "platform/effects/ParticleSystem.h"
#include "platform/host/Host.h"

namespace battle {

/// A component of every weapon that is seen in somebody's hands.
class PlayerWeaponView final : public platform::Component, public IWeaponView {
public:
    /// `flashScale` says how many times as large as the effect the flash is.
    explicit PlayerWeaponView(const WeaponIKInfo& info, float flashScale = 1) : _info(info), _flashScale(flashScale) {}
    void OnCreated() override;

    /// Sets what the weapon's shots look like from now on.
    void SetFlash(const platform::Effect& flash);

    platform::SceneObject* Muzzle() const override { return _muzzle; }
    platform::SceneObject* CaseEjector() const override { return _caseEjector; }
    const std::vector<platform::MeshView*>& Renderers() const override { return _renderers; }
    const WeaponIKInfo& IKInfo() const override { return _info; }
    platform::SceneObject* Attachment(inventory::EAttachmentType type) const override;
    void ShowRound(const platform::SceneObject* hand) override;
    void ShowShot(float scale) override;
    void ShowMeleeAttackTrail(float visibility) override;

private:
    const WeaponIKInfo _info;
    const float _flashScale;
    const platform::Effect* _flashLooks = nullptr;
    platform::ParticleSystem* _flash = nullptr;
    platform::SceneObject* _muzzle = nullptr;
    platform::SceneObject* _caseEjector = nullptr;
    platform::SceneObject* _trail = nullptr;
    platform::SceneObject* _round = nullptr;
    core::Vector3 _roundInHand;
    std::vector<platform::MeshView*> _renderers;
};

/// Tells the host how each weapon looks in hands and on the ground.
class WeaponTemplates {
public:
    explicit WeaponTemplates(platform::Host& host);

    /// The template that shows a weapon in hands. A weapon without looks of its own looks like a rifle.
    std::string NameOf(const inventory::ItemId& weapon, weapons::EArmsType armsType) const;

private:
    platform::Templates& _templates;
};

} // namespace battle
