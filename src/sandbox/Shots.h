/*
 * Declares one object that listens to frames, bullet contacts, explosions and aiming rays, and
 * shows them through the host's lines and the effects. Frames and contacts share the stored frame
 * time, and the aiming events share the target, which others read through Target(). MakeScreens
 * hands the object to the Hud.
 */
#pragma once

#include "battle/players/LocalPlayer.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "physics/queries/IPhysAPI.h"
#include "platform/effects/Effects.h"
#include "platform/host/Host.h"
#include "weapons/Aiming.h"
#include "weapons/Bullets.h"
#include "weapons/Explosions.h"
#include "weapons/Grenades.h"

namespace sandbox {

/// Shows what flies, what it meets and what explodes, and knows at whom one aims.
class Shots final : public core::Implements<core::IUpdatable, weapons::IBulletContactHandler,
                                            weapons::IExplosionListener, weapons::IDamageableRaycastListener> {
public:
    Shots(platform::Host& host, platform::Effects& effects, const battle::ILocalPlayerProvider& localPlayer,
          core::EntitiesContext& entities, physics::IPhysAPI& physics)
        : _host(host), _effects(effects), _localPlayer(localPlayer), _entities(entities), _physics(physics) {}

    void Update(float deltaTime) override;
    void OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) override;
    void OnExplosion(const weapons::ExplosionSignal& signal) override;
    void OnDamageableUnderRay(core::EntityId playerId, core::EntityId damageableId, float distance) override;
    void OnDamageableExitRay(core::EntityId playerId, core::EntityId damageableId) override;

    /// Null when it is nobody.
    core::EntityId Target() const { return _target; }

private:
    // The head is the bullet's present place or, at a contact, the point it met.
    void DrawTracer(const core::Vector3& head, const weapons::Bullet& bullet);
    // Looks for the map's own surface near the contact and marks that, not the contact point.
    void MarkWall(const weapons::BulletContactData& contact);
    void DrawArc(std::span<const core::Vector3> points);
    /// Three lines that cross.
    void DrawStar(const core::Vector3& middle, float size, const platform::Color& color, float seconds);

    platform::Host& _host;
    platform::Effects& _effects;
    // Asked for the id at each use, so no id is kept here that could go stale.
    const battle::ILocalPlayerProvider& _localPlayer;
    core::EntitiesContext& _entities;
    physics::IPhysAPI& _physics;
    // Changed only by ray events of the local player; those of other players are ignored.
    core::EntityId _target;
    // Zero before the first frame, when tracers simply get their shortest length.
    float _frameSeconds = 0; // of the last frame
};

} // namespace sandbox
