#pragma once

#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "game/online/NetworkHelper.h"
#include "physics/queries/IPhysAPI.h"
#include "players/bodies/Body.h"
#include "weapons/WeaponSignals.h"

#include <optional>

namespace weapons {

/// Turns players in third person when they start or stop looking through the sights, so that the crosshair stays on its
/// target: the sights are in front of the eyes, but the third-person camera is next to them.
class ThirdPersonSights final : public core::Implements<IWeaponAimingListener> {
public:
    ThirdPersonSights(const core::EntitiesContext& entities, const physics::IPhysAPI& physics,
                      const players::BodySettings& settings, const game::INetworkHelper& network)
        : _entities(entities), _physics(physics), _settings(settings), _network(network) {}

    void OnWeaponAiming(const WeaponAimingSignal& signal) override;

private:
    static constexpr float MinDistance = 3; // metres; a closer target would turn the player too far

    /// Returns the distance to the enemy closest to the crosshair, or nullopt if none is near it.
    std::optional<float> DistanceToEnemy(core::EntityId playerId, const core::Ray& view) const;
    float DistanceToAimedPoint(const core::Ray& view, const players::Body& body) const;

    const core::EntitiesContext& _entities;
    const physics::IPhysAPI& _physics;
    const players::BodySettings& _settings;
    const game::INetworkHelper& _network;
    float _distance = 0; // from the eyes to the target when the player last started to aim
};

} // namespace weapons
