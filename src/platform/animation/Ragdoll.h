#pragma once

#include "platform/scene/SceneObject.h"

#include <memory>
#include <vector>

class btCollisionShape;

namespace platform {

/// What falls for the eye only: a physics world of its own, of which no match knows.
class RagdollWorld final : public Component {
public:
    RagdollWorld();

    /// What ragdolls fall on. It stays as long as this world.
    void AddFixed(std::shared_ptr<btCollisionShape> shape, const core::Vector3& position,
                  const core::Quaternion& rotation);
    void OnAnimate(float deltaSeconds) override;

private:
    friend class Ragdoll;
    struct Physics;

    std::shared_ptr<Physics> _physics; // ragdolls may outlive this object
};

/// A capsule that stands for a part of the figure, and how far it bends against the part that holds it.
struct RagdollPart {
    SceneObject& object;
    core::Vector3 center;
    float radius;
    float height;
    float mass;
    int holder = -1;      // an earlier part of the list
    core::Vector3 lowest; // degrees about each axis of the holder
    core::Vector3 highest;
    std::vector<SceneObject*> carried; // moves along though it isn't below the object
};

/// Lets the figure fall while it is enabled, in place of its animator. It isn't at the start.
class Ragdoll final : public Component {
public:
    /// The parts' joints lie where their objects are, and all of them hang straight at rest.
    Ragdoll(RagdollWorld& world, std::vector<RagdollPart> parts);
    ~Ragdoll();

    /// Pushes the part that is nearest to the point, in newton seconds. Nothing happens while it isn't enabled.
    void Push(const core::Vector3& point, const core::Vector3& impulse);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnAnimate(float deltaSeconds) override;

private:
    struct Body;

    void TakeBodiesAway();

    std::shared_ptr<RagdollWorld::Physics> _physics;
    std::vector<RagdollPart> _parts;
    std::vector<std::unique_ptr<Body>> _bodies; // one for each part while it falls
};

} // namespace platform
