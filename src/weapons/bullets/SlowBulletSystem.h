#pragma once

#include "core/mediation/Updatables.h"
#include "core/random/RandomProvider.h"
#include "physics/queries/IPhysAPI.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Bullets.h"
#include "weapons/HomingBulletMovingSettings.h"
#include "weapons/bullets/LagCompensation.h"

namespace weapons {

/// Moves all bullets except melee attacks, and checks each step for obstacles. A bullet ends on its first
/// contact, at its maximum range or after its lifetime.
class SlowBulletSystem final : public core::Implements<ISlowBulletSystem, core::IUpdatable> {
public:
    SlowBulletSystem(IBulletDatabase& bullets, const core::EntitiesContext& entities, physics::IPhysAPI& physics,
                     core::IRandomProvider& random, players::IPlayerBus& bus, const HomingBulletMovingSettings& homing,
                     ILagCompensation* lagCompensation);

    void LaunchBullet(core::EntityId bulletId, Bullet& bullet, core::EntityId playerId, const core::Ray& ray,
                      core::EntityId targetId) override;
    void Update(float deltaTime) override;

private:
    std::unique_ptr<IBulletMovingStrategy> MakeMovingStrategy(const inventory::WeaponInstance& weapon,
                                                              const core::Ray& ray, float velocity,
                                                              core::EntityId targetId) const;
    void Fly(Bullet& bullet, float deltaTime);

    IBulletDatabase& _bullets;
    const core::EntitiesContext& _entities;
    physics::IPhysAPI& _physics;
    core::IRandomProvider& _random;
    players::IPlayerBus& _bus;
    const HomingBulletMovingSettings& _homing;
    ILagCompensation* _lagCompensation;
    int _layers; // layers that stop a bullet
};

} // namespace weapons
