#pragma once

#include "battle/effects/BulletEffectTables.h"
#include "battle/weapons/BulletViews.h"
#include "battle/weapons/WeaponViews.h"
#include "core/engine/IPool.h"
#include "core/mediation/Updatables.h"
#include "weapons/Bullets.h"
#include "weapons/WeaponsSettings.h"

namespace battle {

/// A visible bullet, or the trail that it has left in the air.
struct BulletView {
    core::EntityId BulletId;
    platform::Handle<platform::SceneObject> Object;
    IRaycastBulletView* View;    // owned by Object
    core::EntityId Shooter = {}; // only in the frame of the shot
};

struct BulletViewDatabase {
    std::vector<BulletView> Views;
};

/// Gives bullets a view from the pool, except for melee attacks and about half of a shotgun's pellets, chosen at
/// random.
class BulletViewCreator final : public core::Implements<weapons::IBulletCreator> {
public:
    BulletViewCreator(BulletViewDatabase& views, core::IPool& pool, const BulletEffectsSelector& selector,
                      const weapons::WeaponsSettings& settings)
        : _views(views), _pool(pool), _selector(selector), _settings(settings) {}

    void Create(core::EntityId bulletId, const std::shared_ptr<inventory::WeaponInstance>& weapon) override;

private:
    BulletViewDatabase& _views;
    core::IPool& _pool;
    const BulletEffectsSelector& _selector;
    const weapons::WeaponsSettings& _settings;
    core::Random _random{1}; // separate from the match's own random numbers, because it only affects the display
};

/// Moves the views with their bullets, from the visible muzzle to the point of impact.
class BulletViewLifetimeSystem final
    : public core::Implements<core::IUpdatable, core::ILateUpdatable, weapons::IBulletLaunchListener,
                              weapons::IBulletContactHandler> {
public:
    BulletViewLifetimeSystem(BulletViewDatabase& views, const weapons::IBulletDatabase& bullets, core::IPool& pool,
                             const IWeaponViewProvider& weapons)
        : _views(views), _bullets(bullets), _pool(pool), _weapons(weapons) {}

    void OnBulletLaunch(const weapons::BulletLaunchSignal& signal) override;
    void OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) override;
    void Update(float deltaTime) override;
    /// Makes new bullets start where the muzzle is drawn: it moves after the shot.
    void LateUpdate(float deltaTime) override;

private:
    BulletViewDatabase& _views;
    const weapons::IBulletDatabase& _bullets;
    core::IPool& _pool;
    const IWeaponViewProvider& _weapons;
};

} // namespace battle
