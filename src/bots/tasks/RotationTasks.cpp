#include "bots/AiComponent.h"
#include "bots/aiming/AiAiming.h"
#include "bots/senses/SensoryMemory.h"
#include "bots/steering/BodyRotation.h"
#include "bots/tasks/BotNodes.h"
#include "core/random/RandomProvider.h"
#include "trees/NodeTable.h"

// Tree nodes for turning and aiming.

namespace bots {

using trees::EStatus;
using trees::In;
using trees::Out;

namespace {

/// Turns the bot towards a point, either for one frame or until the bot faces it.
class RotateToPoint final : public core::Extends<trees::AAction> {
public:
    RotateToPoint(const AiComponent& bot, IBodyRotationSystem& rotations, BodyRotation& rotation,
                  core::IBotRandomProvider& random)
        : _bot(bot), _rotations(rotations), _rotation(rotation), _random(random) {}

    In<float> AngleSpeed; // degrees per second
    In<core::Vector3> Target;
    In<float> ErrorAngle; // degrees; the bot may turn up to half of this too far to the right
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

    /// Turns the bot for one frame. Returns whether it faces the point.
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

/// Corrects the aim for one frame, and succeeds if the target can be hit. Trees repeat this for as long as the bot
/// aims.
class AimToPoint final : public core::Extends<trees::AAction> {
public:
    AimToPoint(const AiComponent& bot, IAiAimingSystem& system, AiAiming& aiming)
        : _bot(bot), _system(system), _aiming(aiming) {}

    In<core::Vector3> Target; // position of the target's feet
    In<float> Fov = 20;
    In<float> HitFov = 1;
    In<float> AimingReaction = 1; // seconds off target before the bot corrects its aim
    In<float> AimingSpeed = 5;    // degrees per second
    In<float> AimingErrorAngle = 0;
    In<float> AimingErrorUpdateFrequency = 1; // seconds between changes of the aiming error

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

/// Aims at the target immediately, if the bot could hit it.
struct AimToPointImmediate {
    In<core::Vector3> Target; // position of the target's feet
    In<float> Fov = 20;
    In<float> Noise = 0; // aiming error in degrees

    bool operator()(const AiComponent& bot, IAiAimingSystem& aiming) const {
        const bool isInCone = aiming.IsTargetInAimingCone(bot.EntityId, Fov, Target);
        if (isInCone) {
            aiming.SetAimToTarget(bot.EntityId, Target, Noise);
        }
        return isInCone;
    }
};
BOOST_DESCRIBE_STRUCT(AimToPointImmediate, (), (Target, Fov, Noise))

/// Removes the aim correction, so that the bot looks straight ahead again.
struct AimToLook {
    bool operator()(AiAiming& aiming) const {
        aiming.AimLookOffset = {0, 0, 0};
        return true;
    }
};

/// Whether the bot could hit a target at this position.
struct IsTargetInAimingCone {
    In<core::Vector3> Target;
    In<float> Fov = 20;

    bool operator()(const AiComponent& bot, const IAiAimingSystem& aiming) const {
        return aiming.IsTargetInAimingCone(bot.EntityId, Fov, Target);
    }
};
BOOST_DESCRIBE_STRUCT(IsTargetInAimingCone, (), (Target, Fov))

/// Whether the bot could hit its current target.
struct IsTargetInCurrentAimingCone {
    bool operator()(const AiComponent& bot, const IAiAimingSystem& aiming) const {
        return aiming.IsTargetInAimingCone(bot.EntityId);
    }
};

/// Whether the bot has seen its enemy for long enough to react.
struct IsAimingTimeExpired {
    In<float> AimingSenseReaction = 0.3f; // seconds that the bot needs to react after it has seen its enemy
    In<float> AimingSenseReactionDistancePenalty = 0.03f; // additional seconds per metre between the bot and its enemy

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
