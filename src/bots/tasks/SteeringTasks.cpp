#include "bots/AiComponent.h"
#include "bots/steering/Steering.h"
#include "bots/tasks/BotNodes.h"
#include "core/math/Angles.h"
#include "core/random/RandomProvider.h"
#include "core/time/TimestampProvider.h"
#include "inventory/AbilityControllers.h"
#include "players/movement/CharacterContext.h"
#include "trees/NodeTable.h"

// Tree nodes for moving over short distances without a path.

namespace bots {

using players::ECharacterState;
using players::EInputCommand;
using trees::EStatus;
using trees::In;

enum class CustomStrafeDirection { Left, Right, Forward, Back };
BOOST_DESCRIBE_ENUM(CustomStrafeDirection, Left, Right, Forward, Back)

namespace {

/// Returns the direction relative to the bot.
core::Vector3 ToRelative(CustomStrafeDirection direction) {
    switch (direction) {
    case CustomStrafeDirection::Left:
        return {-1, 0, 0};
    case CustomStrafeDirection::Right:
        return {1, 0, 0};
    case CustomStrafeDirection::Forward:
        return {0, 0, 1};
    case CustomStrafeDirection::Back:
        return {0, 0, -1};
    }
    return {0, 0, 0};
}

/// Makes the bot walk straight to a point. Trees must limit the time, because a bot that falls may never get there.
class ASteeredMove : public core::Extends<trees::AAction> {
public:
    In<float> SpeedMultiplier = 1;

protected:
    ASteeredMove(const AiComponent& bot, ISteeringSystem& system, AiSteering& steering)
        : _bot(bot), _system(system), _steering(steering) {}

    EStatus Update(float) override {
        if (_system.IsDestinationReached(_bot.EntityId)) {
            return EStatus::Success;
        }
        _system.Update(_bot.EntityId);
        return EStatus::Running;
    }

    EStatus GoTo(const core::Vector3& point) {
        _steering.SpeedMultiplier = SpeedMultiplier;
        _steering.Destination = point;
        return EStatus::Running;
    }
    /// Begins a step in this direction. Fails if something is in the way or there is no ground.
    EStatus TryStep(const core::Vector3& relativeDirection, float distance) {
        const auto end = _system.TryMoveTo(_bot.EntityId, relativeDirection, distance);
        return end ? GoTo(*end) : EStatus::Failure;
    }
    void SetSpeed(float multiplier) { _steering.SpeedMultiplier = multiplier; }

    const AiComponent& _bot;

private:
    ISteeringSystem& _system;
    AiSteering& _steering;
};
BOOST_DESCRIBE_STRUCT(ASteeredMove, (), (SpeedMultiplier))

class SimpleMove final : public core::Extends<ASteeredMove> {
public:
    SimpleMove(const AiComponent& bot, ISteeringSystem& system, AiSteering& steering)
        : Extends(bot, system, steering) {}

    In<core::Vector3> Destination;

private:
    EStatus Start() override { return GoTo(Destination); }
};
BOOST_DESCRIBE_STRUCT(SimpleMove, (ASteeredMove), (Destination))

class CustomStrafe final : public core::Extends<ASteeredMove> {
public:
    CustomStrafe(const AiComponent& bot, ISteeringSystem& system, AiSteering& steering)
        : Extends(bot, system, steering) {}

    In<CustomStrafeDirection> RelativeDirection = CustomStrafeDirection::Forward;
    In<float> StepDistance = 2;

private:
    EStatus Start() override { return TryStep(ToRelative(RelativeDirection), StepDistance); }
};
BOOST_DESCRIBE_STRUCT(CustomStrafe, (ASteeredMove), (RelativeDirection, StepDistance))

struct CanStrafe {
    In<float> StepDistance = 2;

    bool operator()(const AiComponent& bot, const ISteeringSystem& steering) const {
        return steering.TryMoveTo(bot.EntityId, {1, 0, 0}, StepDistance) ||
               steering.TryMoveTo(bot.EntityId, {-1, 0, 0}, StepDistance);
    }
};
BOOST_DESCRIBE_STRUCT(CanStrafe, (), (StepDistance))

/// One evasive step in a fight, alternating between left and right. May begin with a pause and end with a jump.
class Strafe final : public core::Extends<ASteeredMove> {
public:
    Strafe(const AiComponent& bot, ISteeringSystem& system, AiSteering& steering, players::IPlayerInputHandler& input,
           const players::CharacterContext& context, const core::ITimeProvider& clock, core::IBotRandomProvider& random)
        : Extends(bot, system, steering),
          _input(input),
          _context(context),
          _clock(clock),
          _random(random),
          _isRightNext(random.Value() > 0.5f) {}

    In<float> StrafeStepDistanceMin = 1;
    In<float> StrafeStepDistanceMax = 2;
    In<float> StrafePauseProbability = 0.7f;
    In<float> StrafePause = 1; // shortest pause before a sidestep, in seconds
    In<float> StrafePauseRnd = 2;
    In<float> JumpProbability = 0.3f;

private:
    EStatus Start() override {
        const bool isPausing = StrafePauseProbability > _random.Value();
        _pause = isPausing ? StrafePause + StrafePauseRnd * _random.Value() : 0;
        _needToJump = JumpProbability > _random.Value();
        const float distance = _random.Next(StrafeStepDistanceMin, StrafeStepDistanceMax);
        const float side = _isRightNext ? 1.0f : -1.0f;
        if (TryStep(Sideways(side), distance) == EStatus::Failure &&
            TryStep(Sideways(-side), distance) == EStatus::Failure) {
            return EStatus::Failure;
        }
        _isRightNext = !_isRightNext;
        return EStatus::Running;
    }

    EStatus Update(float deltaTime) override {
        if (_pause > 0) {
            _pause -= deltaTime;
            return EStatus::Running;
        }
        // Varies the speed slightly.
        SetSpeed(SpeedMultiplier * (1 - 0.15f * core::trig::Sin(static_cast<float>(_clock.Realtime()))));
        if (ASteeredMove::Update(deltaTime) == EStatus::Running) {
            return EStatus::Running;
        }
        if (std::exchange(_needToJump, false)) {
            _input.SetInputCommand(_bot.EntityId, EInputCommand::Jump);
            return EStatus::Running;
        }
        return _context.CurrentState == ECharacterState::Jumping ? EStatus::Running : EStatus::Success;
    }

    core::Vector3 Sideways(float side) const {
        constexpr float MaxDegrees = 30;
        const float angle = _random.Next(-MaxDegrees, MaxDegrees) / core::DegreesPerRadian;
        return {side * core::trig::Cos(angle), 0, side * core::trig::Sin(angle)};
    }

    players::IPlayerInputHandler& _input;
    const players::CharacterContext& _context;
    const core::ITimeProvider& _clock;
    core::IRandomProvider& _random;
    bool _isRightNext;
    bool _needToJump = false;
    float _pause = 0; // seconds left
};
BOOST_DESCRIBE_STRUCT(Strafe, (ASteeredMove),
                      (StrafeStepDistanceMin, StrafeStepDistanceMax, StrafePauseProbability, StrafePause,
                       StrafePauseRnd, JumpProbability))

/// Sprints for a few seconds. Fails if the bot can't sprint, or if its movement input isn't at least partly to the
/// right; moving straight ahead isn't enough.
class Sprint final : public core::Extends<trees::AAction> {
public:
    Sprint(const AiComponent& bot, players::IPlayerInputHandler& input, const players::PlayerInput& own,
           const inventory::IKineticAbilitiesController& abilities, core::IBotRandomProvider& random)
        : _bot(bot), _input(input), _own(own), _abilities(abilities), _random(random) {}

private:
    EStatus Start() override {
        if (!_abilities.CanSprint(_bot.EntityId) || !CanSprintByInput()) {
            return EStatus::Failure;
        }
        _seconds = static_cast<float>(_random.Next(3, 10));
        _input.SetInputCommand(_bot.EntityId, EInputCommand::KineticAbilityActivate);
        return EStatus::Running;
    }
    EStatus Update(float) override {
        constexpr float MinSeconds = 1.5f;
        if (!CanSprintByInput() && Elapsed() >= MinSeconds) {
            return EStatus::Failure;
        }
        return Elapsed() < _seconds ? EStatus::Running : EStatus::Success;
    }
    void Stop() override { _input.SetInputCommand(_bot.EntityId, EInputCommand::KineticAbilityDeactivate); }

    bool CanSprintByInput() const {
        const core::Vector2& move = _own.MoveInput;
        return move.x * move.x + move.y * move.y >= 0.1f && move.x >= 0.2f;
    }

    const AiComponent& _bot;
    players::IPlayerInputHandler& _input;
    const players::PlayerInput& _own;
    const inventory::IKineticAbilitiesController& _abilities;
    core::IRandomProvider& _random;
    float _seconds = 0; // duration of this sprint
};

struct Jump {
    bool operator()(const AiComponent& bot, players::IPlayerInputHandler& input) const {
        input.SetInputCommand(bot.EntityId, EInputCommand::Jump);
        return true;
    }
};

} // namespace

void AddSteeringTasks(trees::NodeTable& nodes) {
    nodes.Add<SimpleMove, CustomStrafe, CanStrafe, Strafe, Sprint, Jump>();
}

} // namespace bots
