#pragma once

#include "platform/scene/SceneObject.h"

#include <memory>
#include <vector>

class btCollisionShape;

namespace platform {

/// A separate physics world for ragdolls, which are purely visual and don't affect the match.
class RagdollWorld final : public Component {
public:
    RagdollWorld();

    /// Adds an obstacle that ragdolls fall on. It stays for the lifetime of this world.
    void AddFixed(std::shared_ptr<btCollisionShape> shape, const core::Vector3& position,
                  const core::Quaternion& rotation);
    void OnAnimate(float deltaSeconds) override;

private:
    friend class Ragdoll;
    struct Physics;

    std::shared_ptr<Physics> _physics; // ragdolls may outlive this object
};

/// A capsule that represents a part of the figure, and how far it can bend relative to the part it is attached to.
struct RagdollPart {
    SceneObject& object;
    core::Vector3 center;
    float radius;
    float height;
    float mass;
    int parent = -1;         // index of the earlier part it is attached to, or -1
    core::Vector3 minAngles; // smallest joint angles about the parent's axes, in degrees
    core::Vector3 maxAngles;
    std::vector<SceneObject*> attached; // objects that move with this part without being its children
};

/// While enabled, makes the figure fall and disables its animator. Initially disabled.
class Ragdoll final : public Component {
public:
    /// The origin of each part's object must be its joint, and no part may be rotated in the rest pose.
    Ragdoll(RagdollWorld& world, std::vector<RagdollPart> parts);
    ~Ragdoll();

    /// Applies an impulse, in newton seconds, to the part nearest to the point. Does nothing while disabled.
    void Push(const core::Vector3& point, const core::Vector3& impulse);
    /// Returns the position of the first part, to which all others are attached.
    core::Vector3 Position() const { return _parts.front().object.Position(); }

    void OnEnabled() override;
    void OnDisabled() override;
    void OnAnimate(float deltaSeconds) override;

private:
    struct Body;

    void RemoveBodies();

    std::shared_ptr<RagdollWorld::Physics> _physics;
    std::vector<RagdollPart> _parts;
    std::vector<std::unique_ptr<Body>> _bodies; // one per part; empty while disabled
};

} // namespace platform
