/*
 * Makes hits without a real weapon, in two steps: Aim casts a ray and records what it met, and
 * Deal turns that record into damage. Explosive damage is evaluated and added here, while other
 * kinds get a made-up weapon and go to the bullet hit publisher.
 */
#include "match/standins/HitsStandIn.h"

#include "physics/PhysTransform.h"
#include "physics/queries/LayerMasks.h"
#include "players/bodies/Body.h"

namespace match {

static constexpr float Reach = 100; // metres

weapons::BulletHitData HitsStandIn::Aim(core::EntityId dealer, const core::Vector3& origin,
                                        const core::Vector3& direction, float distance) {
    // Starts as a miss: no target, and the contact at the far end of the ray. A wall then moves
    // the contact point but leaves the target null; a limb sets both.
    weapons::BulletHitData data{.DealerId = dealer, .Origin = origin, .ContactPoint = origin + direction * distance};
    physics::RaycastHitResult hit;
    if (_physics.Raycast(origin, direction, hit, distance, physics::LayerMasks::Aimable(), false,
                         _entities.Get<players::Body>(dealer)->HitColliders)) {
        data.ContactPoint = hit.point;
        if (const auto* limb = hit.collider->GetComponent<physics::BodyLimbBehaviourPlain>()) {
            data.TargetId = hit.collider->GetId();
            data.Limb = limb->Limb;
        }
    }
    return data;
}

// The hit is taken by value because a weapon is attached to it below.
void HitsStandIn::Deal(inventory::EDamageType kind, weapons::BulletHitData hit) {
    if (kind == inventory::EDamageType::Explosive) {
        Explode(hit);
        return;
    }
    // A new instance per hit, a rifle whatever the kind; DamageType alone varies.
    hit.Weapon = std::make_shared<inventory::WeaponInstance>();
    hit.Weapon->Type = inventory::EWeaponType::Rifle;
    hit.Weapon->DamageType = kind;
    hit.Weapon->Distance = Reach;
    hit.Weapon->Damage = 40;
    hit.Weapon->CriticalDamage = 70;
    _hits.OnBulletHit(hit);
}

void HitsStandIn::Explode(const weapons::BulletHitData& hit) {
    auto explosive = std::make_shared<inventory::ExplosiveInstance>();
    explosive->Radius = 5;
    explosive->Damage = 90;
    explosive->DamageFilter = players::EDamageFilter::Enemies;
    // Asked before the characters are fetched, since the target is dereferenced below and must
    // have a Character by then.
    if (!_damage.CanAddDamage(hit.DealerId, hit.TargetId, explosive->DamageFilter)) {
        return;
    }
    const auto* dealer = _entities.Get<players::Character>(hit.DealerId);
    const auto* target = _entities.Get<players::Character>(hit.TargetId);
    // One unit beside the contact point, so that origin and destination differ: the target is 1
    // away from the centre of a blast with radius 5.
    const core::Vector3 epicentre = hit.ContactPoint + core::Vector3(1, 0, 0);
    _damage.AddDamage(hit.TargetId, _evaluator.Evaluate(dealer, *target, *explosive,
                                                        {.DealerId = hit.DealerId,
                                                         .TargetId = hit.TargetId,
                                                         .Explosive = explosive,
                                                         .Origin = epicentre,
                                                         .Destination = hit.ContactPoint,
                                                         .Radius = explosive->Radius}));
}

} // namespace match
