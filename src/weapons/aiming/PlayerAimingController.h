#pragma once

#include "core/mediation/Updatables.h"
#include "physics/queries/IPhysAPI.h"
#include "players/bodies/Body.h"
#include "weapons/Aiming.h"
#include "weapons/Weapons.h"
#include "weapons/bullets/LagCompensation.h"

namespace weapons {

/// Updates the aim of every body. Shots start at the muzzle and go to the point that the player looks at. They start at
/// the eyes if the player aims down the sights, if the point is very close, or if the muzzle is inside a wall. In third
/// person, the camera is next to the eyes, and shots follow its line of sight unless there is a wall in front of the
/// muzzle.
class PlayerAimingController final : public core::Implements<IPlayerAimingController, core::IUpdatable> {
public:
    PlayerAimingController(core::EntitiesContext& entities, const IWeaponDatabase& weapons,
                           const IWeaponMuzzleProvider& muzzles, physics::IPhysAPI& physics,
                           const players::BodySettings& settings, ILagCompensation* lagCompensation);

    void Update(float deltaTime) override;
    core::Ray GetCameraLookRay(core::EntityId playerId, const players::Body& body) const override;
    bool IsMuzzleInCollider(core::EntityId playerId, const players::Body& body) const override;
    AimRay GetAimRayAndLookAtPoint(core::EntityId playerId, const players::Body& body) const override;
    void AimAlong(core::EntityId playerId, const core::Ray& ray) override { _rays.Set(playerId, ray); }

private:
    /// Returns a shot at the point that the ray on the player's screen hits. It starts at the player's head, whatever
    /// their client claims. Otherwise, modified clients could shoot from behind cover.
    AimRay FromPlayer(core::EntityId playerId, const players::Body& body, const core::Ray& ray) const;
    /// Returns a shot from the muzzle at the point that the player looks at. In third person, it follows the view
    /// instead, unless there is a wall in front of the muzzle.
    AimRay FromMuzzle(const core::Vector3& muzzle, const core::Ray& view, const core::Vector3& lookAt,
                      bool isThirdPerson) const;
    bool IsThirdPerson(core::EntityId playerId, const players::Body& body) const;
    /// Returns the point that the player looks at.
    core::Vector3 GetTargetPoint(core::EntityId playerId, const players::Body& body, const core::Ray& camera) const;

    core::EntitiesContext& _entities;
    const IWeaponDatabase& _weapons;
    const IWeaponMuzzleProvider& _muzzles;
    physics::IPhysAPI& _physics;
    const players::BodySettings& _settings;
    ILagCompensation* _lagCompensation;
    int _obstacles; // layers that players can aim at
    int _map;
    core::Dictionary<core::EntityId, core::Ray> _rays; // for the next update
};

} // namespace weapons
