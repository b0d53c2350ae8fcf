/*
 * Corrects animated poses: limbs are bent to reach their hands and feet, and figures turn their
 * legs, plant their feet, lean and adapt to the ground. Limbs, Steps and FootPlacement subscribe
 * to events of the Animator on the same object. Steps and FootPlacement add to the pose that they
 * find, so they rely on a fresh one each time, or their offsets would pile up. Reach must run
 * after the hands and feet have been moved, or the limbs would miss them.
 */
#include "platform/animation/Solvers.h"

#include "core/math/QuaternionUtility.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace platform {

namespace {

/// Returns the rotation that makes a hanging part point along a direction, with its front towards `front`.
core::Quaternion HangingRotation(const btVector3& direction, const btVector3& front) {
    // A hanging part extends along its own -y axis. `front` must not be parallel to the direction,
    // or the cross product has no length to normalise.
    const btVector3 up = -direction;
    const btVector3 right = up.cross(front).normalized();
    const btVector3 ahead = right.cross(up);
    btQuaternion rotation;
    btMatrix3x3(right.x(), up.x(), ahead.x(), right.y(), up.y(), ahead.y(), right.z(), up.z(), ahead.z())
        .getRotation(rotation);
    return rotation;
}

core::Quaternion YawRotation(float angle) {
    return btQuaternion(btVector3(0, 1, 0), angle);
}

std::vector<SceneObject*> FeetOf(const SceneObject& figure) {
    std::vector<SceneObject*> feet{figure.FindInChildren("LeftFoot"), figure.FindInChildren("RightFoot")};
    std::erase(feet, nullptr);
    return feet;
}

} // namespace

// Solves a limb of two segments in the space of the upper part's parent. The two lengths and the
// distance to the end form a triangle; `limb.joint` picks the side to which the joint bends and
// must not be parallel to the line towards the end.
void Reach(const Limb& limb) {
    const core::Vector3 root = limb.upper.LocalPosition();
    const SceneObject* space = limb.upper.Parent();
    const float upperLength = limb.lower.LocalPosition().length();
    const btVector3 offset = (space ? space->ToLocal(limb.end.Position()) : limb.end.Position()) - root;
    // The margins keep the triangle from collapsing and the divisor below from being zero. Two
    // lengths of 0.28 allow distances from 0.01 to about 0.559.
    const float minReach = std::abs(upperLength - limb.lowerLength) + 0.01f;
    const float maxReach = (upperLength + limb.lowerLength) * 0.999f;
    const float distance = std::clamp(offset.length(), minReach, maxReach);
    const btVector3 direction = offset.length2() > 0 ? offset.normalized() : btVector3(0, -1, 0);
    // An end out of reach is pulled back, so that a hand or foot doesn't come off its limb.
    if (offset.length() > maxReach) {
        const btVector3 reached = root + direction * maxReach;
        limb.end.SetPosition(space ? space->ToWorld(reached) : core::Vector3(reached));
    }
    const btVector3 side = (limb.joint - direction * limb.joint.dot(direction)).normalized();
    // The law of cosines gives the angle between the upper part and the line to the end. With both
    // lengths and the distance at 0.28, the cosine is 0.5 and the upper part stands 60 degrees off
    // the line.
    const float cosine = (upperLength * upperLength + distance * distance - limb.lowerLength * limb.lowerLength) /
                         (2 * upperLength * distance);
    // Rounding could push the cosine past 1, so the value under the root is kept from going
    // negative.
    const btVector3 joint = (direction * cosine + side * std::sqrt(std::max(0.0f, 1 - cosine * cosine))) * upperLength;
    // The front of every part faces forwards. Knees point forwards too, but elbows point backwards, so `side` is
    // reversed for them.
    const btVector3 front = limb.joint.z() < 0 ? -side : side;
    const core::Quaternion upper = HangingRotation(joint.normalized(), front);
    const core::Quaternion lower = HangingRotation((direction * distance - joint).normalized(), front);
    limb.upper.SetLocalRotation(upper);
    // The lower part is a child of the upper one, so the upper rotation is taken out.
    limb.lower.SetLocalRotation(upper.inverse() * lower);
}

// Turns `turned` in world space until `aimed` faces the point. A weight of 0 keeps the old
// rotation and 1 aims fully.
void AimAt(SceneObject& turned, const SceneObject& aimed, const core::Vector3& point, float weight) {
    const core::Quaternion before = turned.Rotation();
    // The aimed object moves while it is turned, so a second pass corrects the first.
    for (int pass = 0; pass < 2; ++pass) {
        const btVector3 offset = point - aimed.Position();
        if (offset.length2() > 1e-6f) {
            turned.SetRotation(shortestArcQuat(aimed.Forward(), offset.normalized()) * turned.Rotation());
        }
    }
    turned.SetRotation(core::QuaternionUtility::Lerp(before, turned.Rotation(), weight));
}

void Limbs::OnCreated() {
    Object().Get<Animator>().OnSolved.Subscribe(_lifetime, [this] { std::ranges::for_each(_limbs, Reach); });
}

void Steps::OnCreated() {
    for (SceneObject* foot : FeetOf(Object())) {
        // The present positions become the rest positions, so this must run before an animation
        // moves the feet.
        _feet.push_back({foot, foot->LocalPosition()});
    }
    _hips = Object().FindInChildren("Hips");
    _chest = Object().FindInChildren("Chest");
    Object().Get<Animator>().OnPosed.Subscribe(_lifetime, [this](float seconds) { Pose(seconds); });
}

void Steps::Pose(float seconds) {
    // Turn moves the animated feet, so it comes before Stand, which compares the planted feet with
    // them.
    Turn(seconds);
    Stand(seconds);
    if (_hips && _chest) {
        Lean(seconds);
    }
}

void Steps::Turn(float seconds) {
    // How far the hips turn, as a fraction of the angle between the figure's front and its direction of movement.
    constexpr float HipShare = 0.6f;
    constexpr float TurnSeconds = 0.12f;
    constexpr float Pi = std::numbers::pi_v<float>;

    const core::Vector3& velocity = Object().Get<Animator>().Velocity();
    // The angle is 0 forwards and positive to the right. Below 0.1 m/s it counts as 0.
    const float yaw = velocity.length2() > 0.01f ? std::atan2(velocity.x(), velocity.z()) : 0;
    // When the figure moves backwards, its back turns towards the direction of movement, not its front.
    const float aside = std::abs(yaw) > Pi * 0.6f ? yaw - std::copysign(Pi, yaw) : yaw;
    // Moving right, at 90 degrees, turns the hips by 54. At 135 degrees, `aside` is -45 and the
    // hips turn by -27. The exponential keeps the smoothing independent of the frame rate.
    _turn += (aside * HipShare - _turn) * (1 - std::exp(-seconds / TurnSeconds));

    for (const Foot& foot : _feet) {
        const core::Vector3 step = foot.object->LocalPosition() - foot.rest;
        // The stance turns with the hips, but the clip's forward stride turns all the way to the
        // direction of movement: a stride of 0.3 points 0.3 to the right when the figure moves
        // right.
        const btVector3 stance = quatRotate(YawRotation(_turn), btVector3(foot.rest.x() + step.x(), 0, foot.rest.z()));
        const btVector3 stride = quatRotate(YawRotation(yaw), btVector3(0, 0, step.z()));
        foot.object->SetLocalPosition(stance + stride + btVector3(0, foot.rest.y() + step.y(), 0));
        foot.object->SetLocalRotation(YawRotation(_turn) * foot.object->LocalRotation());
    }
    // The chest turns back by the same angle, so that the upper body keeps facing forwards.
    if (_hips && _chest) {
        _hips->SetLocalRotation(YawRotation(_turn) * _hips->LocalRotation());
        _chest->SetLocalRotation(YawRotation(-_turn) * _chest->LocalRotation());
    }
}

void Steps::Stand(float seconds) {
    constexpr float Slow = 0.25f; // metres per second
    constexpr float ChangeSeconds = 0.06f;
    const bool isStanding = Object().Get<Animator>().Velocity().length2() < Slow * Slow;
    // Blends from the animated feet at 0 to the planted ones at 1.
    _standing += ((isStanding ? 1.0f : 0.0f) - _standing) * (1 - std::exp(-seconds / ChangeSeconds));
    const bool isStepping = std::ranges::any_of(_feet, [](const Foot& foot) { return foot.step < 1; });
    for (Foot& foot : _feet) {
        Stand(foot, isStanding && !isStepping, seconds);
    }
}

void Steps::Stand(Foot& foot, bool mayStep, float seconds) {
    constexpr float MaxDistance = 0.14f; // metres between the planted foot and its animated position
    constexpr float MaxDegrees = 35;
    constexpr float StepSeconds = 0.2f;
    constexpr float Lift = 0.07f;
    const core::Vector3 position = foot.object->Position();
    const core::Quaternion turn = foot.object->Rotation();
    const btVector3 offset = position - foot.position;
    const float distance = std::hypot(offset.x(), offset.z());
    if (_standing < 0.02f || distance > 1) { // moving, or teleported
        // The planted pose follows the animation meanwhile, so that the foot is planted where it
        // is when the figure stops.
        foot.position = position;
        foot.turn = turn;
        foot.step = 1;
        return;
    }
    const float twist = core::QuaternionUtility::Angle(foot.turn, turn);
    if (mayStep && (distance > MaxDistance || twist > MaxDegrees)) {
        // A step leads from the planted pose to the animated one, which may still move during the
        // step.
        foot.from = foot.position;
        foot.turnFrom = foot.turn;
        foot.step = 0;
    }
    float lift = 0;
    if (foot.step < 1) {
        // A larger twist makes the step faster.
        foot.step = std::min(1.0f, foot.step + seconds / StepSeconds * (1 + twist / 90));
        // Eases in and out: after a quarter of the step, the foot has covered about 16% of the
        // way.
        const float part = foot.step * foot.step * (3 - 2 * foot.step);
        foot.position = foot.from.lerp(position, part);
        foot.turn = core::QuaternionUtility::Lerp(foot.turnFrom, turn, part);
        lift = Lift * std::sin(std::numbers::pi_v<float> * foot.step);
    }
    btVector3 shown = position.lerp(foot.position, _standing);
    shown.setY(position.y() + lift * _standing);
    foot.object->SetPositionAndRotation(shown, core::QuaternionUtility::Lerp(turn, foot.turn, _standing));
}

void Steps::Lean(float seconds) {
    constexpr float MomentumSeconds = 0.2f;
    // Degrees of lean for each m/s by which the velocity differs from its recent average.
    constexpr float DegreesPerSpeed = 2.2f;
    constexpr float MaxDegrees = 11;
    const core::Vector3 velocity =
        core::QuaternionUtility::Rotate(Object().Rotation(), Object().Get<Animator>().Velocity());
    // The average is kept in world space, so that turning on the spot isn't taken for a change of
    // velocity.
    _momentum += (velocity - _momentum) * (1 - std::exp(-seconds / MomentumSeconds));
    const btVector3 change = core::QuaternionUtility::Rotate(Object().Rotation().inverse(), velocity - _momentum);
    const auto degrees = [&](float speed) { return std::clamp(speed * DegreesPerSpeed, -MaxDegrees, MaxDegrees); };
    // The body leans towards the change: a sudden start at 4 m/s gives almost 8.8 degrees
    // forwards, which fade as the average catches up.
    const core::Quaternion lean =
        core::QuaternionUtility::RotationYawPitchRollDeg(core::Vector3(degrees(change.z()), 0, degrees(-change.x())));
    _hips->SetLocalRotation(lean * _hips->LocalRotation());
    // The chest leans less than the hips, so that the weapon stays roughly on target.
    _chest->SetLocalRotation(core::QuaternionUtility::Lerp({}, lean.inverse(), 0.6f) * _chest->LocalRotation());
}

void FootPlacement::OnCreated() {
    for (SceneObject* foot : FeetOf(Object())) {
        _feet.push_back({foot});
    }
    _hips = Object().FindInChildren("Hips");
    Object().Get<Animator>().OnPosed.Subscribe(_lifetime, [this](float seconds) { Settle(seconds); });
}

void FootPlacement::Settle(float seconds) {
    constexpr float MaxStepHeight = 0.45f;
    constexpr float StepSeconds = 0.06f;
    // Feet that are still lifted must first settle back to 0, even if the weight is 0 already.
    const bool isIdle = weight <= 0 && std::ranges::all_of(_feet, [](const Foot& foot) { return foot.lift == 0; });
    if (isIdle) {
        return;
    }
    // Starts at 0, so the hips can be lowered but not raised.
    float lowest = 0;
    for (Foot& foot : _feet) {
        const float height = Object().Position().y();
        float lift = 0;
        if (weight > 0) {
            const float step =
                _probe(foot.object->Position() + btVector3(0, MaxStepHeight, 0)).value_or(height) - height;
            // Ground more than 0.45 above or below the figure's origin is ignored, and the foot
            // keeps its animated height.
            lift = std::abs(step) <= MaxStepHeight ? step * weight : 0;
        }
        foot.lift += (lift - foot.lift) * (1 - std::exp(-seconds / StepSeconds));
        // The smoothing only approaches 0, but the idle check needs exactly 0.
        if (std::abs(foot.lift) < 1e-3f && lift == 0) {
            foot.lift = 0;
        }
        foot.object->SetLocalPosition(foot.object->LocalPosition() + btVector3(0, foot.lift, 0));
        lowest = std::min(lowest, foot.lift);
    }
    // The hips sink with the lowest foot so that its leg can still reach it: lifts of 0.1 and -0.2
    // lower them by 0.2.
    if (_hips) {
        _hips->SetLocalPosition(_hips->LocalPosition() + btVector3(0, lowest, 0));
    }
}

} // namespace platform
