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

/// Lets bots step out from between a person of their side and the enemies that it is about to shoot at, and wait beside
/// such a line for a moment before they cross it. Comes after their minds, and corrects where these lead them.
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
        core::EntityId enemy; // or null: wherever the shooter aims
        double until = 0;     // game time
    };
    /// A line in the plane, as it passes a bot.
    struct Passage {
        core::Vector3 ahead;
        core::Vector3 aside; // from the line to where the bot is next
        float distance = 0;  // between the two
    };
    /// The step of a bot that is led out of a line, or waits beside it.
    struct Step {
        double first = 0; // game time
        double last = 0;
        core::Vector3 aside; // once it has a side to go to
    };

    /// Expects shots within the next moment.
    void Expect(core::EntityId shooter, core::EntityId enemy);
    void LookForEnemies();
    /// How a line passes the bot; nothing when no bullet comes near.
    std::optional<Passage> PassageOf(const Line& line, const AiComponent& bot) const;
    void Clear(const AiComponent& bot, const Passage& line);
    /// The way out of the line, where there is room. Nobody turns back on the way.
    core::Vector3 SideOf(const AiComponent& bot, const core::Vector3& nearest, const core::Vector3& before) const;
    void Lead(core::EntityId bot, const core::Vector3& way);

    core::EntitiesContext& _entities;
    const weapons::IPlayerSquareVision& _vision;
    const ISteeringSystem& _steering;
    players::IPlayerInputHandler& _input;
    const core::ITimeProvider& _clock;
    std::vector<Line> _lines;
    double _nextLook = 0; // game time
    core::Dictionary<core::EntityId, Step> _steps;
};

} // namespace bots
