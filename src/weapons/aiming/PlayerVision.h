#pragma once

#include "core/entities/EntitiesContext.h"
#include "physics/queries/IPhysAPI.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"
#include "weapons/Vision.h"

#include <array>

namespace weapons {

class VisionLineRayCast final : public core::Implements<IVisionLineRayCast> {
public:
    explicit VisionLineRayCast(physics::IPhysAPI& physics);

    bool IsUnobstructed(const core::Vector3& origin, const core::Vector3& destination) const override;

private:
    physics::IPhysAPI& _physics;
    int _obstacles;
};

/// Checks eight points along a player's body. The player is visible if any of them is.
class PlayerSquareVisionProvider final : public core::Implements<IPlayerSquareVision> {
public:
    PlayerSquareVisionProvider(const core::EntitiesContext& entities, const IVisionLineRayCast& line,
                               const players::BodySettings& settings);

    void CheckVision(core::EntityId currentPlayerId, std::span<const core::EntityId> allPlayers,
                     std::vector<core::EntityId>& visible, float visionDistance, float visionAngle,
                     bool skipRaycast) const override;

private:
    const core::EntitiesContext& _entities;
    const IVisionLineRayCast& _line;
    std::array<core::Vector3, 8> _pointOffsets;
};

class PlayerTeamFilter final : public core::Implements<IPlayerTeamFilter> {
public:
    explicit PlayerTeamFilter(const players::ICharacterDatabase& characters) : _characters(characters) {}

    void FilterEnemies(core::EntityId player, std::span<const core::EntityId> allPlayers,
                       std::vector<core::EntityId>& enemies) const override {
        Filter(player, allPlayers, enemies, false);
    }
    void FilterFriends(core::EntityId player, std::span<const core::EntityId> allPlayers,
                       std::vector<core::EntityId>& friends) const override {
        Filter(player, allPlayers, friends, true);
    }

private:
    void Filter(core::EntityId player, std::span<const core::EntityId> allPlayers, std::vector<core::EntityId>& found,
                bool wantsFriends) const;

    const players::ICharacterDatabase& _characters;
};

} // namespace weapons
