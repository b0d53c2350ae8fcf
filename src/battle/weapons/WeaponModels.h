#pragma once

#include "battle/weapons/WeaponViews.h"
#include "inventory/ItemIds.h"
#include "platform/host/Host.h"

namespace battle {

/// On every weapon that is seen in somebody's hands.
class PlayerWeaponView final : public platform::Component, public IWeaponView {
public:
    explicit PlayerWeaponView(const WeaponIKInfo& info) : _info(info) {}
    void OnCreated() override;

    platform::SceneObject* Muzzle() const override { return _muzzle; }
    platform::SceneObject* CaseEjector() const override { return _caseEjector; }
    const std::vector<platform::MeshView*>& Renderers() const override { return _renderers; }
    const WeaponIKInfo& IKInfo() const override { return _info; }
    void ShowMeleeAttackTrail(float visibility) override;

private:
    WeaponIKInfo _info;
    platform::SceneObject* _muzzle = nullptr;
    platform::SceneObject* _caseEjector = nullptr;
    platform::SceneObject* _trail = nullptr;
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
