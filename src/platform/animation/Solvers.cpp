#include "platform/animation/Solvers.h"

#include "core/math/QuaternionUtility.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace platform {

namespace {

/// Turns what hangs down to point along a direction, with its front towards another.
core::Quaternion HangAlong(const btVector3& direction, const btVector3& front) {
    const btVector3 up = -direction;
    const btVector3 right = up.cross(front).normalized();
    const btVector3 ahead = right.cross(up);
    btQuaternion rotation;
    btMatrix3x3(right.x(), up.x(), ahead.x(), right.y(), up.y(), ahead.y(), right.z(), up.z(), ahead.z())
        .getRotation(rotation);
    return rotation;
}

core::Quaternion AboutUp(float angle) {
    return btQuaternion(btVector3(0, 1, 0), angle);
}

std::vector<SceneObject*> FeetOf(const SceneObject& figure) {
    std::vector<SceneObject*> feet{figure.FindBelow("LeftFoot"), figure.FindBelow("RightFoot")};
    std::erase(feet, nullptr);
    return feet;
}

} // namespace

void Reach(const Limb& limb) {
    const core::Vector3 root = limb.upper.LocalPosition();
    const SceneObject* space = limb.upper.Parent();
    const float upperLength = limb.lower.LocalPosition().length();
    const btVector3 way = (space ? space->ToLocal(limb.end.Position()) : limb.end.Position()) - root;
    const float shortest = std::abs(upperLength - limb.lowerLength) + 0.01f;
    const float longest = (upperLength + limb.lowerLength) * 0.999f;
    const float distance = std::clamp(way.length(), shortest, longest);
    const btVector3 direction = way.length2() > 0 ? way.normalized() : btVector3(0, -1, 0);
    if (way.length() > longest) {
        const btVector3 reached = root + direction * longest;
        limb.end.SetPosition(space ? space->ToWorld(reached) : core::Vector3(reached));
    }
    const btVector3 side = (limb.joint - direction * limb.joint.dot(direction)).normalized();
    const float cosine = (upperLength * upperLength + distance * distance - limb.lowerLength * limb.lowerLength) /
                         (2 * upperLength * distance);
    const btVector3 joint = (direction * cosine + side * std::sqrt(std::max(0.0f, 1 - cosine * cosine))) * upperLength;
    // Knees point to the front and elbows to the back, but all look ahead when they hang.
    const btVector3 front = limb.joint.z() < 0 ? -side : side;
    const core::Quaternion upper = HangAlong(joint.normalized(), front);
    const core::Quaternion lower = HangAlong((direction * distance - joint).normalized(), front);
    limb.upper.SetLocalRotation(upper);
    limb.lower.SetLocalRotation(upper.inverse() * lower);
}

void AimAt(SceneObject& turned, const SceneObject& aimed, const core::Vector3& point, float weight) {
    const core::Quaternion before = turned.Rotation();
    // The aimed object moves while it is turned, so the second look is the better one.
    for (int look = 0; look < 2; ++look) {
        const btVector3 way = point - aimed.Position();
        if (way.length2() > 1e-6f) {
            turned.SetRotation(shortestArcQuat(aimed.Forward(), way.normalized()) * turned.Rotation());
        }
    }
    turned.SetRotation(core::QuaternionUtility::Lerp(before, turned.Rotation(), weight));
}

void Limbs::OnCreated() {
    Object().Get<Animator>().OnSolved.Subscribe(_lifetime, [this] { std::ranges::for_each(_limbs, Reach); });
}

void Steps::OnCreated() {
    for (SceneObject* foot : FeetOf(Object())) {
        _feet.push_back({foot, foot->LocalPosition()});
    }
    _hips = Object().FindBelow("Hips");
    _chest = Object().FindBelow("Chest");
    Object().Get<Animator>().OnPosed.Subscribe(_lifetime, [this](float seconds) { Turn(seconds); });
}

void Steps::Turn(float seconds) {
    constexpr float Comfortable = 0.6f; // of the way that the feet go aside
    constexpr float TurnSeconds = 0.12f;
    constexpr float Pi = std::numbers::pi_v<float>;

    const core::Vector3& velocity = Object().Get<Animator>().Velocity();
    const float way = velocity.length2() > 0.01f ? std::atan2(velocity.x(), velocity.z()) : 0;
    // Whoever goes backwards turns the back to the way, not the front.
    const float aside = std::abs(way) > Pi * 0.6f ? way - std::copysign(Pi, way) : way;
    _turn += (aside * Comfortable - _turn) * (1 - std::exp(-seconds / TurnSeconds));

    for (const Foot& foot : _feet) {
        const core::Vector3 step = foot.object->LocalPosition() - foot.rest;
        const btVector3 stance = quatRotate(AboutUp(_turn), btVector3(foot.rest.x() + step.x(), 0, foot.rest.z()));
        const btVector3 stride = quatRotate(AboutUp(way), btVector3(0, 0, step.z()));
        foot.object->SetLocalPosition(stance + stride + btVector3(0, foot.rest.y() + step.y(), 0));
        foot.object->SetLocalRotation(AboutUp(_turn) * foot.object->LocalRotation());
    }
    if (_hips && _chest) {
        _hips->SetLocalRotation(AboutUp(_turn) * _hips->LocalRotation());
        _chest->SetLocalRotation(AboutUp(-_turn) * _chest->LocalRotation());
    }
}

void Footing::OnCreated() {
    for (SceneObject* foot : FeetOf(Object())) {
        _feet.push_back({foot});
    }
    _hips = Object().FindBelow("Hips");
    Object().Get<Animator>().OnPosed.Subscribe(_lifetime, [this](float seconds) { Settle(seconds); });
}

void Footing::Settle(float seconds) {
    constexpr float HighestStep = 0.45f;
    constexpr float StepSeconds = 0.06f;
    float lowest = 0;
    for (Foot& foot : _feet) {
        const float height = Object().Position().y();
        const float step = _probe(foot.object->Position() + btVector3(0, HighestStep, 0)).value_or(height) - height;
        const float lift = std::abs(step) <= HighestStep ? step * weight : 0;
        foot.lift += (lift - foot.lift) * (1 - std::exp(-seconds / StepSeconds));
        foot.object->SetLocalPosition(foot.object->LocalPosition() + btVector3(0, foot.lift, 0));
        lowest = std::min(lowest, foot.lift);
    }
    if (_hips) {
        _hips->SetLocalPosition(_hips->LocalPosition() + btVector3(0, lowest, 0));
    }
}

} // namespace platform
