#include "bots/AiComponent.h"
#include "bots/steering/BodyRotation.h"
#include "bots/tasks/BotNodes.h"
#include "core/random/RandomProvider.h"
#include "trees/NodeTable.h"

// Where a bot's body turns.

namespace bots {

using trees::EStatus;
using trees::In;
using trees::Out;

namespace {

/// Turns a little towards a point, or until the bot faces it.
class RotateToPoint final : public core::Extends<trees::AAction> {
public:
    RotateToPoint(const AiComponent& bot, IBodyRotationSystem& rotations, BodyRotation& rotation)
        : _bot(bot), _rotations(rotations), _rotation(rotation) {}

    In<float> AngleSpeed; // degrees per second
    In<core::Vector3> Target;
    In<float> ErrorAngle; // degrees by which it may miss, half to each side
    bool WaitActionFinish = false;

private:
    EStatus Start() override {
        _rotation.RotationSpeed = AngleSpeed;
        if (ErrorAngle > 0) {
            _rotation.ErrorAngle = core::GlobalRandom().Next(-ErrorAngle / 2, ErrorAngle / 2);
        }
        return Turn() ? EStatus::Success : EStatus::Running;
    }
    EStatus Update(float) override { return Turn() || !WaitActionFinish ? EStatus::Success : EStatus::Running; }

    /// Whether it faces the point.
    bool Turn() {
        _rotation.Target = Target;
        _rotations.Update(_bot.EntityId);
        return _rotation.IsRotationComplete;
    }

    const AiComponent& _bot;
    IBodyRotationSystem& _rotations;
    BodyRotation& _rotation;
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

} // namespace

void AddRotationTasks(trees::NodeTable& nodes) {
    nodes.Add<RotateToPoint, GetAngleToPoint>();
}

} // namespace bots
