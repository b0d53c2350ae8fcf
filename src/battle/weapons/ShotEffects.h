#pragma once

#include "battle/effects/BulletEffectTables.h"
#include "battle/effects/FxController.h"
#include "battle/players/LocalPlayer.h"
#include "battle/weapons/WeaponViews.h"
#include "core/mediation/Updatables.h"
#include "weapons/WeaponSignals.h"
#include "weapons/Weapons.h"
#include "weapons/WeaponsSettings.h"

namespace battle {

/// Shows the muzzle flash and the ejected case in the frame in which a weapon is fired, once bodies, arms and camera
/// have moved.
class WeaponShotEffectController final : public core::Implements<weapons::IWeaponAttackListener, core::ILateUpdatable> {
public:
    WeaponShotEffectController(const IWeaponViewProvider& views, const weapons::IWeaponDatabase& weapons,
                               const BulletEffectsSelector& selector, const IMainCameraProvider& camera,
                               const weapons::WeaponsSettings& settings, const ILocalPlayerProvider& localPlayer,
                               IFxController& fx)
        : _views(views),
          _weapons(weapons),
          _selector(selector),
          _camera(camera),
          _settings(settings),
          _localPlayer(localPlayer),
          _fx(fx) {}

    void OnWeaponAttack(const weapons::WeaponAttackSignal& signal) override;
    void LateUpdate(float deltaTime) override;

private:
    void ShowShot(core::EntityId playerId) const;

    const IWeaponViewProvider& _views;
    const weapons::IWeaponDatabase& _weapons;
    const BulletEffectsSelector& _selector;
    const IMainCameraProvider& _camera;
    const weapons::WeaponsSettings& _settings;
    const ILocalPlayerProvider& _localPlayer;
    IFxController& _fx;
    std::vector<core::EntityId> _shooters; // one entry per shot in this frame
};

} // namespace battle
