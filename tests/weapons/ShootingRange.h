#pragma once

#include "core/math/LayerMaskApi.h"
#include "core/random/RandomProvider.h"
#include "physics/IPhysCreator.h"
#include "physics/scene/PhysSceneInfo.h"
#include "players/Duel.h"
#include "players/bodies/HitBoxes.h"
#include "weapons/Bullets.h"

namespace weapons {

/// The dealer is at the origin and looks along +z at the target, ten metres away.
struct ShootingRange : players::Duel {
    static constexpr float Step = 1.0f / 64;

    explicit ShootingRange(const players::Fighters& fighters = {}) : Duel(fighters) {
        AddWall({0, -0.5f, 0}, {400, 1, 400}); // the floor
        Put(DealerId, {0, 0, 0});
        Put(TargetId, {0, 0, 10});
    }

    void Put(int32_t id, const core::Vector3& feet) {
        Entities().Get<physics::PhysTransform>(id)->SetPosition(feet);
        players::HitBoxesDriver(Entities(), nullptr).EarlyUpdate(0);
    }
    void Join(int32_t id, players::EPlayerTeam team, const core::Vector3& feet,
              players::EPlayerType type = players::EPlayerType::Bot) {
        Container().Get<players::IPlayersSpawner>().Spawn(id, {.Id = id, .Type = type, .Team = team}, {}, {});
        Wait(3 * Step, Step);
        Put(id, feet);
    }
    void AddWall(const core::Vector3& center, const core::Vector3& size) {
        physics::PhysSceneInfo scene;
        scene.Transforms = {{.Name = "Wall",
                             .InsideId = {1},
                             .Position = center,
                             .Layer = core::LayerMaskApi::NameToLayer("ServerColliders")}};
        scene.PhysMatInfos = {{.Name = "Stone", .DynamicFriction = 0.6f, .Bounciness = 1}};
        scene.Colliders = {
            {.TransformId = {1}, .PhysMatName = "Stone", .Shape = physics::PhysColliderBoxInfo{{}, size}}};
        Container().Get<physics::IPhysCreator>().CreateScene(scene, {});
    }

    /// Launches a bullet. The test can still examine it after it has ended.
    std::shared_ptr<Bullet> Shoot(std::shared_ptr<inventory::WeaponInstance> weapon, const core::Ray& ray,
                                  core::EntityId target = {}) {
        const auto [id, bullet] = Container().Get<IBulletFactory>().Create(std::move(weapon));
        Container().Get<ISlowBulletSystem>().LaunchBullet(id, bullet, DealerId, ray, target);
        return Entities().GetShared<Bullet>(id);
    }
    std::shared_ptr<Bullet> Strike(std::shared_ptr<inventory::WeaponInstance> weapon, const core::Ray& ray) {
        const auto [id, bullet] = Container().Get<IBulletFactory>().Create(std::move(weapon));
        Container().Get<IMeleeBulletSystem>().LaunchBullet(bullet, DealerId, ray);
        return Entities().GetShared<Bullet>(id);
    }
};

/// A gun whose bullets fly at 10 to 11 metres per second.
inline std::shared_ptr<inventory::WeaponInstance> SlowGun() {
    auto gun = std::make_shared<inventory::WeaponInstance>();
    gun->Type = inventory::EWeaponType::Rifle;
    gun->Projectile = inventory::EWeaponProjectile::Projectile;
    gun->ProjectileSpeed = 10;
    gun->Distance = 50;
    gun->Damage = 10;
    gun->CriticalDamage = 30;
    return gun;
}

} // namespace weapons
