#pragma once

#include "core/mediation/Updatables.h"
#include "physics/queries/IPhysAPI.h"
#include "players/bodies/Body.h"
#include "weapons/Aiming.h"
#include "weapons/Weapons.h"

namespace weapons {

/// Keeps the aim of every body. Shots leave the muzzle for the point that the eye looks at; when one looks down the
/// sights, or the muzzle is in a wall, they leave the eye.
class PlayerAimingController final : public core::Implements<IPlayerAimingController, core::IUpdatable> {
public:
    PlayerAimingController(core::EntitiesContext& entities, const IWeaponDatabase& weapons,
                           const IWeaponMuzzleProvider& muzzles, physics::IPhysAPI& physics,
                           const players::BodySettings& settings);

    void Update(float deltaTime) override;
    core::Ray GetCameraLookRay(core::EntityId playerId, const players::Body& body) const override;
    bool IsMuzzleInCollider(core::EntityId playerId, const players::Body& body) const override;
    AimRay GetAimRayAndLookAtPoint(core::EntityId playerId, const players::Body& body) const override;
    void AimAlong(core::EntityId playerId, core::Vector2 look) override { _looks.Set(playerId, look); }

private:
    /// What the eye looks at.
    core::Vector3 GetTargetPoint(core::EntityId playerId, const players::Body& body, const core::Ray& camera) const;

    core::EntitiesContext& _entities;
    const IWeaponDatabase& _weapons;
    const IWeaponMuzzleProvider& _muzzles;
    physics::IPhysAPI& _physics;
    const players::BodySettings& _settings;
    int _obstacles;                                         // that are aimed at
    core::Dictionary<core::EntityId, core::Vector2> _looks; // of the next frame, in place of the players' own
};

} // namespace weapons
