#include "weapons/bullets/SlowBulletSystem.h"

#include "physics/queries/LayerMasks.h"
#include "weapons/Weapons.h"
#include "weapons/bullets/BulletRays.h"
#include "weapons/bullets/MovingStrategies.h"

namespace weapons {

SlowBulletSystem::SlowBulletSystem(IBulletDatabase& bullets, const core::EntitiesContext& entities,
                                   physics::IPhysAPI& physics, core::IRandomProvider& random, players::IPlayerBus& bus,
                                   const HomingBulletMovingSettings& homing, ILagCompensation* lagCompensation)
    : _bullets(bullets),
      _entities(entities),
      _physics(physics),
      _random(random),
      _bus(bus),
      _homing(homing),
      _lagCompensation(lagCompensation),
      _layers(physics::LayerMasks::HitByShots()) {}

void SlowBulletSystem::LaunchBullet(core::EntityId bulletId, Bullet& bullet, core::EntityId playerId,
                                    const core::Ray& ray, core::EntityId targetId) {
    core::IRandomProvider& random = ShotRandom(_entities, playerId, _random);
    const auto randomized = [&](float value) { return value + random.Value() * value * 0.1f; };
    const inventory::WeaponInstance& weapon = *bullet.WeaponInstance;
    bullet.OwnerId = playerId;
    bullet.LaunchRay = ray;
    bullet.MaxDistance = randomized(weapon.Distance);
    bullet.MovingStrategy = MakeMovingStrategy(weapon, ray, randomized(weapon.ProjectileSpeed), targetId);
    _bus.Fire(BulletLaunchSignal{bulletId, playerId, ray.Origin, ray.Direction});
}

std::unique_ptr<IBulletMovingStrategy> SlowBulletSystem::MakeMovingStrategy(const inventory::WeaponInstance& weapon,
                                                                            const core::Ray& ray, float velocity,
                                                                            core::EntityId targetId) const {
    if (weapon.Projectile == inventory::EWeaponProjectile::Rocket) {
        if (auto target = _entities.GetShared<physics::PhysTransform>(targetId)) {
            return std::make_unique<HomingBulletMovingStrategy>(ray, velocity, std::move(target), _homing);
        }
    }
    return std::make_unique<SlowBulletMovingStrategy>(ray, velocity);
}

void SlowBulletSystem::Update(float deltaTime) {
    for (Bullet& bullet : _bullets.Values()) {
        if (!bullet.IsMeleeBullet && bullet.LifeState != EBulletLifeState::Dead) {
            Fly(bullet, deltaTime);
        }
    }
    if (_lagCompensation) {
        _lagCompensation->RestoreCurrent();
    }
}

void SlowBulletSystem::Fly(Bullet& bullet, float deltaTime) {
    const auto end = [&](EBulletDeathReason reason) {
        bullet.LifeState = EBulletLifeState::Diyng;
        bullet.DeathReason = reason;
    };
    const inventory::WeaponInstance& weapon = *bullet.WeaponInstance;
    IBulletMovingStrategy& flight = *bullet.MovingStrategy;
    const core::Ray path{flight.Position(), flight.Direction()};

    bullet.LifeTime += deltaTime;
    if (bullet.LifeTime > weapon.BulletLifeTime) {
        end(EBulletDeathReason::Timer);
    }
    // No lag compensation for rockets, because players can dodge them.
    if (_lagCompensation && weapon.Projectile == inventory::EWeaponProjectile::Rocket) {
        _lagCompensation->RestoreCurrent();
    } else if (_lagCompensation) {
        _lagCompensation->RewindFor(bullet.OwnerId);
    }
    physics::RaycastHitResult hit;
    const bool hasHit =
        RaycastPastOwner(_physics, path, flight.Velocity() * deltaTime, _layers, false, bullet.OwnerId, hit);
    if (hasHit) {
        end(EBulletDeathReason::Contact);
        // Hits beyond the weapon's range do no damage, so they have no effects or sounds either.
        const bool isHarmless =
            hit.collider->Tag == "Player" && bullet.LaunchRay.Origin.distance(hit.point) > weapon.Distance;
        if (!isHarmless) {
            bullet.Contacts.push_back(
                {bullet, bullet.LaunchRay.Origin, hit.point, hit.collider, hit.collider->GetId()});
        }
    }
    if (bullet.LaunchRay.Origin.distance(path.Origin) >= bullet.MaxDistance) {
        end(EBulletDeathReason::Distance);
    }
    flight.Move(deltaTime);

    if (bullet.LifeState == EBulletLifeState::Diyng) {
        if (IsSet(weapon.Flags, inventory::EWeaponFlags::BulletDeathSignal)) {
            // If the bullet has hit something, report the point of impact, because the bullet itself may be behind a
            // wall by the end of the frame.
            _bus.Fire(BulletDeathSignal{bullet.OwnerId, bullet.WeaponInstance, hasHit ? hit.point : flight.Position(),
                                        flight.Direction(), bullet.DeathReason});
        }
        bullet.LifeState = EBulletLifeState::Dead;
    }
}

} // namespace weapons
