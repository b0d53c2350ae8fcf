#include "bots/AiComponent.h"
#include "bots/aiming/AiAiming.h"
#include "bots/senses/SensoryMemory.h"
#include "bots/steering/BodyRotation.h"
#include "bots/tasks/BotNodes.h"
#include "core/random/RandomProvider.h"
#include "trees/NodeTable.h"

// Where a bot turns and aims.

namespace bots {

using trees::EStatus;
using trees::In;
using trees::Out;

namespace {

/// Turns a little towards a point, or until the bot faces it.
class RotateToPoint final : public core::Extends<trees::AAction> {
public:
    RotateToPoint(const AiComponent& bot, IBodyRotationSystem& rotations, BodyRotation& rotation,
                  core::IBotRandomProvider& random)
        : _bot(bot), _rotations(rotations), _rotation(rotation), _random(random) {}

    In<float> AngleSpeed; // degrees per second
    In<core::Vector3> Target;
    In<float> ErrorAngle; // degrees by which it may miss, half to each side
    bool WaitActionFinish = false;

private:
    EStatus Start() override {
        _rotation.RotationSpeed = AngleSpeed;
        if (ErrorAngle > 0) {
            _rotation.ErrorAngle = _random.Next(-ErrorAngle / 2, ErrorAngle / 2);
        }
        return Turn() ? EStatus::Success : EStatus::Running;
    }
    EStatus Update(float) override { return Turn() || !WaitActionFinish ? EStatus::Success : EStatus::Running; }

    /// Turns the bot; answers whether it faces the point.
    bool Turn() {
        _rotation.Target = Target;
        _rotations.Update(_bot.EntityId);
        return _rotation.IsRotationComplete;
    }

    const AiComponent& _bot;
    IBodyRotationSystem& _rotations;
    BodyRotation& _rotation;
    core::IRandomProvider& _random;
};
BOOST_DESCRIBE_STRUCT(RotateToPoint, (), (AngleSpeed, Target, ErrorAngle, WaitActionFinish))

struct GetAngleToPoint {
    In<core::Vector3> Target;
    Out<float> Output;

    bool operator()(const AiComponent& bot, const IBodyRotationSystem& rotations) const {
        Output.Set(rotations.GetHAngleToTarget(bot.EntityId, Target));
        return true;
    }
};
BOOST_DESCRIBE_STRUCT(GetAngleToPoint, (), (Target, Output))

/// One frame's correction of the aim; succeeds when the target can be hit. Trees call it again for as long as the bot
/// aims.
class AimToPoint final : public core::Extends<trees::AAction> {
public:
    AimToPoint(const AiComponent& bot, IAiAimingSystem& system, AiAiming& aiming)
        : _bot(bot), _system(system), _aiming(aiming) {}

    In<core::Vector3> Target; // the feet of whom it aims at
    In<float> Fov = 20;
    In<float> HitFov = 1;
    In<float> AimingReaction = 1; // seconds
    In<float> AimingSpeed = 5;    // degrees per second
    In<float> AimingErrorAngle = 0;
    In<float> AimingErrorUpdateFrequency = 1; // seconds between two errors

private:
    EStatus Start() override {
        _aiming.AimingFov = Fov;
        _aiming.HitFov = HitFov;
        _aiming.AimingReaction = AimingReaction;
        _aiming.AimingSpeed = AimingSpeed;
        _aiming.AimingErrorAngle = AimingErrorAngle;
        _aiming.AimingErrorUpdateFrequency = AimingErrorUpdateFrequency;
        return EStatus::Running;
    }
    EStatus Update(float) override {
        _aiming.Target = Target;
        _system.Update(_bot.EntityId);
        if (_system.IsTargetInAimingCone(_bot.EntityId)) {
            return EStatus::Success;
        }
        _aiming.AimLookOffset = {0, 0, 0};
        return EStatus::Failure;
    }

    const AiComponent& _bot;
    IAiAimingSystem& _system;
    AiAiming& _aiming;
};
BOOST_DESCRIBE_STRUCT(AimToPoint, (),
                      (Target, Fov, HitFov, AimingReaction, AimingSpeed, AimingErrorAngle, AimingErrorUpdateFrequency))

/// Aims there at once, if the bot could hit who stands there.
struct AimToPointImmediate {
    In<core::Vector3> Target; // the feet of whom it aims at
    In<float> Fov = 20;
    In<float> Noise = 0; // degrees by which it misses

    bool operator()(const AiComponent& bot, IAiAimingSystem& aiming) const {
        const bool isInCone = aiming.IsTargetInAimingCone(bot.EntityId, Fov, Target);
        if (isInCone) {
            aiming.SetAimToTarget(bot.EntityId, Target, Noise);
        }
        return isInCone;
    }
};
BOOST_DESCRIBE_STRUCT(AimToPointImmediate, (), (Target, Fov, Noise))

/// Looks straight ahead again, without what an aim has corrected.
struct AimToLook {
    bool operator()(AiAiming& aiming) const {
        aiming.AimLookOffset = {0, 0, 0};
        return true;
    }
};

/// Whether the bot could hit who stands there.
struct IsTargetInAimingCone {
    In<core::Vector3> Target;
    In<float> Fov = 20;

    bool operator()(const AiComponent& bot, const IAiAimingSystem& aiming) const {
        return aiming.IsTargetInAimingCone(bot.EntityId, Fov, Target);
    }
};
BOOST_DESCRIBE_STRUCT(IsTargetInAimingCone, (), (Target, Fov))

/// Whether what the bot aims at is in the aiming cone.
struct IsTargetInCurrentAimingCone {
    bool operator()(const AiComponent& bot, const IAiAimingSystem& aiming) const {
        return aiming.IsTargetInAimingCone(bot.EntityId);
    }
};

/// Whether the bot has seen its enemy for long enough to react.
struct IsAimingTimeExpired {
    In<float> AimingSenseReaction = 0.3f;                 // seconds
    In<float> AimingSenseReactionDistancePenalty = 0.03f; // more for each metre

    bool operator()(const SensoryMemory& memory, const ISensoryMemoryController& senses) const {
        return senses.IsAimingTimeAfterSenseExpired(memory, AimingSenseReaction, AimingSenseReactionDistancePenalty);
    }
};
BOOST_DESCRIBE_STRUCT(IsAimingTimeExpired, (), (AimingSenseReaction, AimingSenseReactionDistancePenalty))

} // namespace

void AddRotationTasks(trees::NodeTable& nodes) {
    nodes.Add<RotateToPoint, GetAngleToPoint, AimToPoint, AimToPointImmediate, AimToLook, IsTargetInAimingCone,
              IsTargetInCurrentAimingCone, IsAimingTimeExpired>();
}

} // namespace bots
