#pragma once

#include "bots/AiComponent.h"
#include "bots/steering/Steering.h"
#include "core/container/Implements.h"
#include "core/mediation/Updatables.h"
#include "core/time/TimestampProvider.h"
#include "players/input/PlayerInput.h"
#include "weapons/Vision.h"
#include "weapons/WeaponSignals.h"

namespace bots {

/// Keeps bots out of the line of fire between people on their team and enemies. Bots in the line step aside, and bots
/// next to it wait for a moment before they cross it. Runs after the bots' AI and corrects its movement input.
class LineOfFireController final : public core::Implements<core::IEarlyUpdatable, weapons::IWeaponAttackListener> {
public:
    LineOfFireController(core::EntitiesContext& entities, const weapons::IPlayerSquareVision& vision,
                         const ISteeringSystem& steering, players::IPlayerInputHandler& input,
                         const core::ITimeProvider& clock)
        : _entities(entities), _vision(vision), _steering(steering), _input(input), _clock(clock) {}

    void OnWeaponAttack(const weapons::WeaponAttackSignal& signal) override;
    void EarlyUpdate(float deltaTime) override;

private:
    struct Line {
        core::EntityId shooter;
        core::EntityId enemy; // null if the line runs wherever the shooter aims
        double until = 0;     // game time when the line is forgotten
    };
    /// A bot's position relative to a line of fire, seen from above.
    struct RelativePosition {
        core::Vector3 ahead;
        core::Vector3 outwards; // unit vector from the line towards the side that the bot will be on in a moment
        float distance = 0;     // between the bot and the line
        bool isMoving = false;  // whether the line is moving sideways
    };
    /// The movement of a bot that steps out of a line of fire or waits next to one.
    struct Step {
        // Game times of the movement's first and most recent frames.
        double first = 0;
        double last = 0;
        core::Vector3 outwards; // direction out of the line of fire; set once the bot steps aside
    };

    /// Remembers a line of fire for a moment, because shots are likely there.
    void AddLine(core::EntityId shooter, core::EntityId enemy);
    void LookForEnemies();
    /// Returns the bot's position relative to a line. Returns nullopt if the bot isn't between the ends of the line, or
    /// if the shots pass above or below it.
    std::optional<RelativePosition> GetRelativePosition(const Line& line, const AiComponent& bot) const;
    void MoveOutOfLine(const AiComponent& bot, const RelativePosition& line);
    /// Returns the sideways direction out of the line of fire. Keeps to the side of `previous`, or of `nearest` if
    /// `previous` is zero, unless only the other side has enough room.
    core::Vector3 ChooseSide(const AiComponent& bot, const core::Vector3& nearest, const core::Vector3& previous) const;
    void Move(core::EntityId bot, const core::Vector3& direction);

    core::EntitiesContext& _entities;
    const weapons::IPlayerSquareVision& _vision;
    const ISteeringSystem& _steering;
    players::IPlayerInputHandler& _input;
    const core::ITimeProvider& _clock;
    std::vector<Line> _lines;
    double _nextLook = 0; // game time of the next check for enemies
    core::Dictionary<core::EntityId, Step> _steps;
};

} // namespace bots
