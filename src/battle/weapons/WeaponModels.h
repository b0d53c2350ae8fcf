#pragma once

#include "battle/weapons/WeaponViews.h"
#include "inventory/ItemIds.h"
#include "platform/effects/ParticleSystem.h"
#include "platform/host/Host.h"

namespace battle {

/// Component of every weapon in a player's hands.
class PlayerWeaponView final : public platform::Component, public IWeaponView {
public:
    /// `flashScale` multiplies the size of the muzzle flash.
    explicit PlayerWeaponView(const WeaponIKInfo& info, float flashScale = 1) : _info(info), _flashScale(flashScale) {}
    void OnCreated() override;

    /// Sets the effect of the muzzle flash.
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
    const platform::Effect* _flashEffect = nullptr;
    platform::ParticleSystem* _flash = nullptr;
    platform::SceneObject* _muzzle = nullptr;
    platform::SceneObject* _caseEjector = nullptr;
    platform::SceneObject* _trail = nullptr;
    platform::SceneObject* _round = nullptr;
    core::Vector3 _roundInHand;
    std::vector<platform::MeshView*> _renderers;
};

/// Registers the models of all weapons, both in hands and on the ground.
class WeaponTemplates {
public:
    explicit WeaponTemplates(platform::Host& host);

    /// Returns the name of the template for a weapon in hands. Weapons without a model of their own use a default one.
    std::string NameOf(const inventory::ItemId& weapon, weapons::EArmsType armsType) const;

private:
    platform::Templates& _templates;
};

} // namespace battle
