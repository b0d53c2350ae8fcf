#pragma once

#include "core/mediation/Updatables.h"
#include "physics/queries/IPhysAPI.h"
#include "players/character/Character.h"
#include "weapons/Attacks.h"
#include "weapons/Bullets.h"
#include "weapons/bullets/LagCompensation.h"

namespace weapons {

/// Lands melee attacks on every enemy within reach in front of the attacker, once each, unless something is in between.
/// If no enemy is hit, the attack hits any wall within reach instead.
class MeleeBulletSystem final : public core::Implements<IMeleeBulletSystem, core::IUpdatable> {
public:
    MeleeBulletSystem(IBulletDatabase& bullets, const core::EntitiesContext& entities,
                      const players::ICharacterDatabase& characters, const IDamageableHelper& damageables,
                      physics::IPhysAPI& physics, ILagCompensation* lagCompensation);

    void LaunchBullet(Bullet& bullet, core::EntityId playerId, const core::Ray& ray) override;
    void KillPlayerBullet(core::EntityId playerId) override;
    void Update(float deltaTime) override;

private:
    void Strike(Bullet& bullet);
    /// Whether the swing hits this collider before anything else.
    bool TryGetHit(const Bullet& bullet, const physics::PhysTransform& collider, const core::Ray& swing,
                   physics::RaycastHitResult& hit) const;
    bool TargetIsValid(const Bullet& bullet, core::EntityId id) const;

    IBulletDatabase& _bullets;
    const core::EntitiesContext& _entities;
    const players::ICharacterDatabase& _characters;
    const IDamageableHelper& _damageables;
    physics::IPhysAPI& _physics;
    ILagCompensation* _lagCompensation;
    int _layers;    // layers that melee attacks can hit
    int _obstacles; // layers to hit if there is no enemy
    std::vector<std::shared_ptr<physics::PhysTransform>> _overlappingColliders;
};

} // namespace weapons
