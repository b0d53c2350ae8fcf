/*
 * Creates bullets, hands their contacts to the handlers and removes them when they are dead. The
 * factory takes an id, lets the creators attach their parts to it and then announces the bullet.
 * From then on BulletLifetimeSystem collects what the bullet has hit, and the handlers turn
 * contacts into hits on players. Explosions start from the separate death signal.
 */
#include "weapons/bullets/BulletLife.h"

namespace weapons {

bool BulletFactory::CanCreate(inventory::EWeaponProjectile kind) {
    using enum inventory::EWeaponProjectile;
    constexpr inventory::EWeaponProjectile Known[] = {Rocket, Instantaneous, Projectile, Melee, ButtGun};
    return std::ranges::find(Known, kind) != std::end(Known);
}

std::pair<core::EntityId, Bullet&> BulletFactory::Create(std::shared_ptr<inventory::WeaponInstance> weapon) {
    if (!CanCreate(weapon->Projectile)) {
        throw core::ArgumentError(core::Format("No implementation for \"{0}\" bullets", weapon->Type), "weapon");
    }
    const core::EntityId id = _ids.GetEntityId();
    for (IBulletCreator& creator : _creators) {
        creator.Create(id, weapon);
    }
    // Relies on one of the creators, such as BulletCreator, having added the Bullet under this id.
    // The signal follows only now, so its listeners find the work of all creators done.
    Bullet& bullet = *_bullets.Get(id);
    _bus.Fire(BulletCreateSignal{id, bullet});
    return {id, bullet};
}

void BulletCreator::Create(core::EntityId bulletId, const std::shared_ptr<inventory::WeaponInstance>& weapon) {
    auto bullet = std::make_shared<Bullet>();
    bullet->WeaponInstance = weapon;
    _bullets.Add(bulletId, std::move(bullet));
}

void BulletLifetimeSystem::Update(float) {
    _contacts.clear();
    _dead.clear();
    for (auto [id, bullet] : _bullets.All()) {
        std::ranges::move(bullet.Contacts, std::back_inserter(_contacts));
        // Clearing the list makes sure that a contact is handled only once, even if the bullet
        // lives on.
        bullet.Contacts.clear();
        if (bullet.LifeState == EBulletLifeState::Dead) {
            // Only noted here, so that the database doesn't change during the loop. The contacts
            // of a dead bullet still reach the handlers, which read the bullet through them, and a
            // bullet that a handler kills goes in the next update.
            _dead.push_back(id);
        }
    }
    if (!_contacts.empty()) {
        for (IBulletContactHandler& handler : _handlers) {
            handler.OnProcessContacts(_contacts);
        }
    }
    for (const core::EntityId id : _dead) {
        _bullets.Remove(id);
    }
}

void BulletHitsCharacterContactHandler::OnProcessContacts(const std::vector<BulletContactData>& contacts) {
    for (const BulletContactData& contact : contacts) {
        if (contact.Tag() != "Player") {
            continue;
        }
        const auto* limb = contact.Transform->GetComponent<physics::BodyLimbBehaviourPlain>();
        // If the collider has no limb component, the hit counts as one on the body.
        OnBulletHit({.DealerId = contact.Bullet.OwnerId,
                     .TargetId = contact.DamageablePlayerId,
                     .Weapon = contact.Bullet.WeaponInstance,
                     .Origin = contact.RayOrigin,
                     .ContactPoint = contact.Point,
                     .Limb = limb ? limb->Limb : physics::EBodyLimb::Body});
    }
}

void BulletDeathExplosionHandler::OnBulletDeath(const BulletDeathSignal& signal) {
    constexpr float StepBack = 0.4f; // metres from the point of impact back to the explosion's centre
    if (!signal.Weapon->ExplosiveItemId.IsNull()) {
        // With a unit direction of (0, 0, 1) and an impact at z = 10, the centre is at z = 9.6, on
        // the side the bullet came from.
        _explosions.MakeExplosion(signal.OwnerId, signal.Position - signal.Direction * StepBack, {0, 0, 0}, {},
                                  signal.Weapon->ExplosiveItemId, signal.Weapon);
    }
}

} // namespace weapons
