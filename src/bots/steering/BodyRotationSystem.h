#pragma once

#include "bots/steering/BodyRotation.h"
#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "core/time/TimestampProvider.h"
#include "players/input/PlayerInput.h"

namespace bots {

class BodyRotationSystem final : public core::Implements<IBodyRotationSystem> {
public:
    BodyRotationSystem(core::EntitiesContext& entities, players::IPlayerInputHandler& input,
                       const core::ITimeProvider& clock)
        : _entities(entities), _input(input), _clock(clock) {}

    float GetTargetForwardAngleToPlayer(core::EntityId bot, core::EntityId target) const override;
    float GetHAngleToTarget(core::EntityId bot, const core::Vector3& target) const override;
    void Update(core::EntityId bot) override;

private:
    /// Returns the pitch and yaw towards the target, in degrees. The yaw includes the bot's BodyRotation::ErrorAngle.
    core::Vector3 LookAt(core::EntityId bot, const core::Vector3& target) const;
    /// Returns how many degrees to turn in this frame. `gap` is the angle to the target, to the right and up.
    float GetTurnStep(BodyRotation& rotation, const core::Vector2& gap) const;

    core::EntitiesContext& _entities;
    players::IPlayerInputHandler& _input;
    const core::ITimeProvider& _clock;
};

} // namespace bots
