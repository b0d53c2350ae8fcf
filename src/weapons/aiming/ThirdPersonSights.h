#pragma once

#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "game/online/NetworkHelper.h"
#include "physics/queries/IPhysAPI.h"
#include "players/bodies/Body.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/Aiming.h"
#include "weapons/WeaponSignals.h"

namespace weapons {

/// Turns players when their view moves between the third-person camera and their eyes, so that the crosshair stays on
/// its target. This happens when they switch the camera, and when they raise or lower the sights in third person.
class ThirdPersonSights final
    : public core::Implements<IWeaponAimingListener, IThirdPersonSights, players::IPlayerEnableListener> {
public:
    ThirdPersonSights(const core::EntitiesContext& entities, const physics::IPhysAPI& physics,
                      const players::BodySettings& settings, const game::INetworkHelper& network)
        : _entities(entities), _physics(physics), _settings(settings), _network(network) {}

    void OnWeaponAiming(const WeaponAimingSignal& signal) override;
    void SetViewOffset(core::EntityId playerId, core::Vector2 offset) override;
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;

private:
    bool IsOwn(core::EntityId id) const;
    /// Turns the player when the view moves from one offset to another.
    void Turn(core::EntityId id, players::Body& body, core::Vector2 from, core::Vector2 to) const;
    struct Target {
        float distance;     // metres
        bool isInCrosshair; // whether it's another player, and not only near the crosshair
    };
    /// Returns the player in the crosshair or, if there is none, the closest enemy next to it, or the map.
    Target FindTarget(core::EntityId playerId, const core::Ray& view, const players::Body& body) const;

    const core::EntitiesContext& _entities;
    const physics::IPhysAPI& _physics;
    const players::BodySettings& _settings;
    const game::INetworkHelper& _network;
};

} // namespace weapons
