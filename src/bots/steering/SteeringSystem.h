/*
 * Walks bots straight to the destination in their AiSteering component and checks short steps for
 * obstacles and missing ground. It keeps no state between calls, only references that must outlive
 * it.
 */
#pragma once

#include "bots/steering/Steering.h"
#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "core/time/TimestampProvider.h"
#include "physics/queries/IPhysAPI.h"
#include "players/input/PlayerInput.h"

namespace bots {

class SteeringSystem final : public core::Implements<ISteeringSystem> {
public:
    SteeringSystem(core::EntitiesContext& entities, players::IPlayerInputHandler& input, physics::IPhysAPI& physics,
                   const core::ITimeProvider& clock)
        : _entities(entities), _input(input), _physics(physics), _clock(clock) {}

    bool IsDestinationReached(core::EntityId bot) const override;
    void Update(core::EntityId bot) override;
    std::optional<core::Vector3> TryMoveTo(core::EntityId bot, const core::Vector3& relativeDirection,
                                           float distance) const override;

private:
    // Sweeps a body between two foot positions, then looks for ground below the second. The two
    // must differ, because the sweep needs a direction.
    bool CanMoveTo(const core::Vector3& from, const core::Vector3& to) const;

    core::EntitiesContext& _entities;
    players::IPlayerInputHandler& _input;
    physics::IPhysAPI& _physics;
    const core::ITimeProvider& _clock;
};

} // namespace bots
