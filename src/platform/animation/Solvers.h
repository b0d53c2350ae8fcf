#pragma once

#include "platform/animation/Animator.h"

#include <functional>

// What changes a pose after the animator. Hands and feet move freely; arms and legs follow them.

namespace platform {

/// Two stiff parts from a shoulder or hip to a hand or foot. They hang down when at rest: the lower part is a child of
/// the upper one, straight below it.
struct Limb {
    SceneObject& upper;
    SceneObject& lower;
    SceneObject& end;
    core::Vector3 joint; // where elbow or knee points to, as the parent of the upper part sees it
    float lowerLength;
};

/// Bends the limb so that it reaches its end. An end too far away comes as near as the limb is long.
void Reach(const Limb& limb);

/// Turns one object so that another, which it carries, looks at the point; by a part of the way when weight is below 1.
void AimAt(SceneObject& turned, const SceneObject& aimed, const core::Vector3& point, float weight);

/// Limbs that follow their hands and feet.
class Limbs final : public Component {
public:
    explicit Limbs(std::vector<Limb> limbs) : _limbs(std::move(limbs)) {}
    void OnCreated() override;

private:
    std::vector<Limb> _limbs;
    core::Lifetime _lifetime;
};

/// Lets the feet step to where the figure moves while it looks ahead, and stay where they stand while it turns; hips
/// turn along as far as is comfortable, and lean into every change of speed.
class Steps final : public Component {
public:
    void OnCreated() override;

private:
    struct Foot {
        SceneObject* object;
        core::Vector3 rest;
        // The foot's place in the world, while it stands.
        core::Vector3 place;
        core::Quaternion turn;
        core::Vector3 from; // of the step that it takes to where it belongs
        core::Quaternion turnFrom;
        float step = 1; // the part of it that is done
    };

    void Pose(float seconds);
    void Turn(float seconds);
    void Stand(float seconds);
    void Stand(Foot& foot, bool mayStep, float seconds);
    void Lean(float seconds);

    std::vector<Foot> _feet;
    SceneObject* _hips = nullptr;
    SceneObject* _chest = nullptr;
    float _turn = 0;         // of the hips, in radians
    float _standing = 0;     // 1 while it stands, 0 while it goes
    core::Vector3 _momentum; // the speed of a moment ago, in the world
    core::Lifetime _lifetime;
};

/// Puts the feet on what is below them, and the hips as low as the lower foot needs.
class FootPlacement final : public Component {
public:
    /// How high the ground is below a point; nothing where there is none.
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
