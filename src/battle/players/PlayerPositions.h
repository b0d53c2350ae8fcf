#pragma once

#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"

namespace battle {

/// Provides points on a player's body, e.g. for sounds and markers. If the player has left, the points are near the
/// map's origin.
class IPlayerPositionHelper {
public:
    virtual ~IPlayerPositionHelper() = default;
    /// Returns the point between the feet.
    virtual core::Vector3 GetPivotPosition(core::EntityId player) const = 0;
    virtual core::Vector3 GetHeadPosition(core::EntityId player) const = 0;
    virtual core::Vector3 GetCenterPosition(core::EntityId player) const = 0;
};

class PlayerPositionHelper final : public core::Implements<IPlayerPositionHelper> {
public:
    explicit PlayerPositionHelper(const core::EntitiesContext& entities) : _entities(entities) {}

    core::Vector3 GetPivotPosition(core::EntityId player) const override {
        const auto* body = _entities.TryGet<physics::PhysTransform>(player);
        return body ? body->Position() : core::Vector3();
    }
    core::Vector3 GetHeadPosition(core::EntityId player) const override {
        return GetPivotPosition(player) + core::Vector3(0, 1.25f, 0);
    }
    core::Vector3 GetCenterPosition(core::EntityId player) const override {
        return GetPivotPosition(player) + players::BodyConst::CenterOffset;
    }

private:
    const core::EntitiesContext& _entities;
};

} // namespace battle
