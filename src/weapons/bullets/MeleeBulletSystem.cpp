/*
 * Carries out melee attacks as bullets that don't fly but wait. LaunchBullet starts a delay,
 * Update counts it down, and Strike then looks for enemies in a box in front of the attacker and
 * records contacts on the bullet. The bullet is marked dead in the same step, so it strikes at
 * most once; passing on the contacts and removing it is left to others. With lag compensation,
 * bodies are rewound before a strike and restored at the end of the update.
 */
#include "weapons/bullets/MeleeBulletSystem.h"

#include "core/math/QuaternionUtility.h"
#include "core/math/VectorUtility.h"
#include "physics/queries/LayerMasks.h"
#include "players/bodies/Body.h"
#include "weapons/bullets/BulletRays.h"

namespace weapons {

// The lag compensation may be null, and strikes then use the current bodies. Default and
// Interactable are taken out of the layers for strikes, so objects there neither receive nor block
// a hit on an enemy.
MeleeBulletSystem::MeleeBulletSystem(IBulletDatabase& bullets, const core::EntitiesContext& entities,
                                     const players::ICharacterDatabase& characters,
                                     const IDamageableHelper& damageables, physics::IPhysAPI& physics,
                                     ILagCompensation* lagCompensation)
    : _bullets(bullets),
      _entities(entities),
      _characters(characters),
      _damageables(damageables),
      _physics(physics),
      _lagCompensation(lagCompensation),
      _layers(physics::LayerMasks::HitByShots() & ~core::LayerMaskApi::GetMask({"Default", "Interactable"})),
      _obstacles(physics::LayerMasks::Map()) {}

void MeleeBulletSystem::LaunchBullet(Bullet& bullet, core::EntityId playerId, const core::Ray& ray) {
    bullet.IsMeleeBullet = true;
    bullet.OwnerId = playerId;
    bullet.LaunchRay = ray;
    // For melee, LifeTime is the delay before the strike and not a time of flight.
    bullet.LifeTime = bullet.WeaponInstance->MeleeApplyDelay;
}

// Cancels an attack whose delay is still running, as Update skips dead bullets. Only the first
// matching bullet is ended.
void MeleeBulletSystem::KillPlayerBullet(core::EntityId playerId) {
    for (Bullet& bullet : _bullets.Values()) {
        if (bullet.IsMeleeBullet && bullet.OwnerId == playerId) {
            bullet.LifeState = EBulletLifeState::Dead;
            bullet.DeathReason = EBulletDeathReason::Timer;
            return;
        }
    }
}

void MeleeBulletSystem::Update(float deltaTime) {
    for (Bullet& bullet : _bullets.Values()) {
        if (!bullet.IsMeleeBullet || bullet.LifeState == EBulletLifeState::Dead) {
            continue;
        }
        bullet.LifeTime -= deltaTime;
        if (bullet.LifeTime <= 0) {
            // The attacker may have left or died during the delay. The attack then ends without a
            // strike.
            const players::Character* owner = _characters.TryGet(bullet.OwnerId);
            if (owner && IsAlive(*owner)) {
                if (_lagCompensation) {
                    // Must precede Strike, whose physics queries should see the bodies as the
                    // attacker saw them. Bullets of several attackers may strike in one update, so
                    // this is repeated for each.
                    _lagCompensation->RewindFor(bullet.OwnerId);
                }
                Strike(bullet);
            }
            bullet.LifeState = EBulletLifeState::Dead;
        }
    }
    // Once after the loop is enough, and it must not be left out: later code would otherwise work
    // with rewound bodies.
    if (_lagCompensation) {
        _lagCompensation->RestoreCurrent();
    }
}

void MeleeBulletSystem::Strike(Bullet& bullet) {
    // The butt of a gun strikes where the player aimed when the attack began; a blade follows the current aim.
    const inventory::WeaponInstance& weapon = *bullet.WeaponInstance;
    const core::Ray swing =
        weapon.InQuickAttack() ? bullet.LaunchRay : GetMeleeAim(*_entities.Get<players::Body>(bullet.OwnerId));
    const float reach = weapon.Distance;
    const auto addContact = [&](const physics::RaycastHitResult& hit, core::EntityId id) {
        bullet.Contacts.push_back({bullet, swing.Origin, hit.point, hit.collider, id});
    };

    _overlappingColliders.clear();
    // A rough selection only, centred halfway along the reach: 1 metre ahead for a reach of 2.
    // TryGetHit then checks angle, distance and obstacles for each collider.
    _physics.OverlapBoxNonAlloc(swing.GetPoint(reach / 2), {1, 1, reach},
                                core::QuaternionUtility::LookRotation(swing.Direction), _layers, _overlappingColliders);
    physics::RaycastHitResult hit;
    for (const auto& collider : _overlappingColliders) {
        const core::EntityId id = collider->GetId();
        // The order matters: TargetIsValid rules out colliders without a raycast, and hit is
        // meaningful only after TryGetHit has returned true.
        if (TargetIsValid(bullet, id) && TryGetHit(bullet, *collider, swing, hit)) {
            addContact(hit, id);
        }
    }
    if (bullet.Contacts.empty() && _physics.Raycast(swing, hit, reach, _obstacles)) {
        // The null id marks a contact that belongs to no player.
        addContact(hit, core::EntityId::Null);
    }
}

bool MeleeBulletSystem::TryGetHit(const Bullet& bullet, const physics::PhysTransform& collider, const core::Ray& swing,
                                  physics::RaycastHitResult& hit) const {
    constexpr float MaxAngle = 50; // degrees to either side; height doesn't matter
    const auto level = [](const core::Vector3& vector) { return core::Vector3(vector.x(), 0, vector.z()); };
    const core::Vector3 toCollider = collider.Position() - swing.Origin;
    // The ray goes to the collider's own position and not along the swing, so enemies to the side
    // can be hit too. A collider at (3, 2, 3) from an attacker who faces (0, 0, 1) is levelled to
    // (3, 0, 3), which is 45 degrees and passes. The final comparison fails if the ray meets
    // another collider first.
    return core::Vector3Utility::Angle(level(swing.Direction), level(toCollider)) <= MaxAngle &&
           RaycastPastOwner(_physics, {swing.Origin, toCollider.normalized()}, bullet.WeaponInstance->Distance, _layers,
                            true, bullet.OwnerId, hit) &&
           hit.collider.get() == &collider;
}

bool MeleeBulletSystem::TargetIsValid(const Bullet& bullet, core::EntityId id) const {
    // The search through the contacts keeps a player with several colliders from being hit more
    // than once per strike.
    return id != bullet.OwnerId && _damageables.IsNotDeadAndIsEnemy(id, bullet.OwnerId) &&
           std::ranges::find(bullet.Contacts, id, &BulletContactData::DamageablePlayerId) == bullet.Contacts.end();
}

} // namespace weapons
