/*
 * Listens to combat and death signals and watches player bodies each frame to make sounds out of
 * both. The signal handlers need no memory of earlier frames; steps do, and keep it per player in
 * a table. The services are held by reference, so they must outlive this object.
 */
#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "physics/queries/IPhysAPI.h"
#include "platform/host/Host.h"
#include "players/signals/PlayerListeners.h"
#include "sandbox/Places.h"
#include "sandbox/Viewpoint.h"
#include "weapons/Bullets.h"
#include "weapons/Explosions.h"
#include "weapons/WeaponSignals.h"

namespace sandbox {

/// Lets the match be heard: shots, steps, hits and explosions, each at its place.
class Noises final : public core::Implements<core::IUpdatable, weapons::IWeaponAttackListener,
                                             weapons::IWeaponReloadingListener, weapons::IBulletContactHandler,
                                             weapons::IExplosionListener, players::IPlayerDeadListener> {
public:
    Noises(platform::Host& host, core::EntitiesContext& entities, const Places& places, const Viewpoint& viewpoint,
           physics::IPhysAPI& physics)
        : _host(host), _entities(entities), _places(places), _viewpoint(viewpoint), _physics(physics) {}

    void Update(float deltaTime) override;
    void OnWeaponAttack(const weapons::WeaponAttackSignal& signal) override;
    void OnWeaponReloading(const weapons::WeaponReloadingSignal& signal) override;
    void OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) override;
    void OnExplosion(const weapons::ExplosionSignal& signal) override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;

private:
    // What Update remembers of one player between frames to tell steps and landings.
    struct Walk {
        core::Vector3 place;
        // Since the last step or landing was heard, including any way made in the air.
        float metres = 0;
        // Since the body last touched the ground; zero while it stands.
        float airSeconds = 0;
    };

    /// One of the variants of that sound.
    void Play(std::string_view name, const core::Vector3& place, float farthest);
    // Plays at the player's chest, or at the camera for the player being viewed, and leaves the
    // variant to Play.
    void PlayOf(core::EntityId player, std::string_view name, float farthest);
    // Casts a short ray down onto the map and goes by the tag of the collider it hits; no hit
    // counts as not metal.
    bool IsOnMetal(const core::Vector3& feet) const;

    platform::Host& _host;
    core::EntitiesContext& _entities;
    const Places& _places;
    const Viewpoint& _viewpoint;
    physics::IPhysAPI& _physics;
    // Update adds an entry the first time it meets a player's body.
    core::Dictionary<core::EntityId, Walk> _walks;
    // Shared by all sounds, so the variant a sound gets also depends on what was played before it.
    int _played = 0;
};

} // namespace sandbox
