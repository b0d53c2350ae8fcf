#pragma once

#include "platform/animation/Animator.h"

#include <functional>

// Corrections to a pose after the animator has set it. Hands and feet move freely, and arms and legs follow them.

namespace platform {

/// Two rigid parts between a shoulder and a hand, or a hip and a foot. At rest they hang down: the lower part is a
/// child of the upper one, straight below it.
struct Limb {
    SceneObject& upper;
    SceneObject& lower;
    SceneObject& end;
    core::Vector3 joint; // direction in which the elbow or knee points, in the space of the upper part's parent
    float lowerLength;
};

/// Bends the limb so that it reaches its hand or foot. If that is too far away, moves the hand or foot within reach.
void Reach(const Limb& limb);

/// Turns an object so that another one, which it carries, faces the point. A weight below 1 turns it only part of the
/// way.
void AimAt(SceneObject& turned, const SceneObject& aimed, const core::Vector3& point, float weight);

/// Makes arms and legs follow their hands and feet.
class Limbs final : public Component {
public:
    explicit Limbs(std::vector<Limb> limbs) : _limbs(std::move(limbs)) {}
    void OnCreated() override;

private:
    std::vector<Limb> _limbs;
    core::Lifetime _lifetime;
};

/// Makes the feet step in the direction of movement while the figure looks ahead, and stay planted while it turns on
/// the spot. The hips turn with the feet as far as is comfortable, and lean into every change of speed.
class Steps final : public Component {
public:
    void OnCreated() override;

private:
    struct Foot {
        SceneObject* object;
        core::Vector3 rest;
        // The planted foot's pose in world space.
        core::Vector3 position;
        core::Quaternion turn;
        core::Vector3 from; // position at the start of the current step
        core::Quaternion turnFrom;
        float step = 1; // progress of the current step, 0 to 1
    };

    void Pose(float seconds);
    void Turn(float seconds);
    void Stand(float seconds);
    void Stand(Foot& foot, bool mayStep, float seconds);
    void Lean(float seconds);

    std::vector<Foot> _feet;
    SceneObject* _hips = nullptr;
    SceneObject* _chest = nullptr;
    float _turn = 0;         // rotation of the hips, in radians
    float _standing = 0;     // 1 while standing, 0 while moving; changes gradually
    core::Vector3 _momentum; // smoothed velocity in world space, which lags behind the real one
    core::Lifetime _lifetime;
};

/// Places the feet on the ground below them, and lowers the hips until the lower foot can reach the ground.
class FootPlacement final : public Component {
public:
    /// Returns the height of the ground below a point, or nullopt if there is none.
    using Probe = std::function<std::optional<float>(const core::Vector3&)>;

    explicit FootPlacement(Probe probe) : _probe(std::move(probe)) {}
    void OnCreated() override;

    float weight = 1;

private:
    void Settle(float seconds);

    struct Foot {
        SceneObject* object;
        float lift = 0;
    };
    Probe _probe;
    std::vector<Foot> _feet;
    SceneObject* _hips = nullptr;
    core::Lifetime _lifetime;
};

} // namespace platform
