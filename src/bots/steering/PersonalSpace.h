#pragma once

#include "bots/AiComponent.h"
#include "bots/steering/Steering.h"
#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "core/mediation/Updatables.h"
#include "core/time/TimestampProvider.h"
#include "players/input/PlayerInput.h"

#include <optional>

namespace bots {

/// Keeps bots from pushing people on their team around, and makes them step aside for people who walk towards them.
/// Runs after the bots' AI and corrects its movement input.
class PersonalSpaceController final : public core::Implements<core::IEarlyUpdatable> {
public:
    PersonalSpaceController(core::EntitiesContext& entities, const ISteeringSystem& steering,
                            players::IPlayerInputHandler& input, const core::ITimeProvider& clock)
        : _entities(entities), _steering(steering), _input(input), _clock(clock) {}

    void EarlyUpdate(float deltaTime) override;

private:
    /// How long a person has been in a bot's way.
    struct Wait {
        // Game times of the first and the most recent frame.
        double first = 0;
        double last = 0;
    };

    void GiveRoom(const AiComponent& bot, core::EntityId person);
    /// Returns how the bot should move to let a person pass: to one side or, if there is no room, ahead of them. The
    /// person walks in the direction of `walk`, and `offset` points from them to the bot.
    core::Vector3 MakeWay(const AiComponent& bot, const core::Vector3& offset, const core::Vector3& walk,
                          const core::Vector3& wanted) const;
    /// Returns how the bot should move so that it walks round the person, or stops if the person stands at its
    /// destination. `away` points from the person to the bot.
    core::Vector3 StopPushing(const AiComponent& bot, core::EntityId person, const core::Vector3& away,
                              const core::Vector3& wanted);
    /// Returns the direction to the right or left of `way` in which the bot has room to step, if any.
    std::optional<core::Vector3> FindSide(const AiComponent& bot, const core::Vector3& way,
                                          const core::Vector3& preferred) const;
    /// Whether a person has been in the bot's way for so long, e.g. in a narrow door, that it may push.
    bool IsOutOfPatience(core::EntityId bot);

    core::EntitiesContext& _entities;
    const ISteeringSystem& _steering;
    players::IPlayerInputHandler& _input;
    const core::ITimeProvider& _clock;
    core::Dictionary<core::EntityId, Wait> _waits;
};

} // namespace bots
