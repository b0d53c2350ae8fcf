#pragma once

#include "physics/PhysRigidbodyObject.h"
#include "physics/PhysTransform.h"

#include <optional>
#include <string>
#include <vector>

namespace physics {

// Physics objects as displayed and edited by debugging tools: Update reads the object, Apply writes the changes back.

struct ShapeDebugInfo {
    std::string Type; // the shape's class
    core::Vector3 Offset;
    core::Vector3 Size;         // only for boxes
    float Radius = 0;           // only for spheres and capsules
    float Height = 0;           // length of a capsule's straight part
    float TotalHeight = 0;      // only for capsules
    core::Vector3 LocalScaling; // only for spheres

    explicit ShapeDebugInfo(const APhysCollisionShape& shape);
    /// Returns the shape's class and size.
    std::string ToText() const;
};

struct CollisionObjectDebugInfo {
    bool IsEnabled = false;
    bool IsTrigger = false;
    int32_t EBodyLimb = -1; // of the transform, or of its nearest ancestor with a limb; -1 if there is none
    std::string PhysMatName;
    float Friction = 0;
    float RollingFriction = 0;
    float Restitution = 0;
    std::vector<ShapeDebugInfo> CollisionShapeInfos;

    explicit CollisionObjectDebugInfo(APhysCollisionObject& object);
    void Update();
    /// Writes back whether the object is enabled, its friction values and its restitution.
    void Apply();

private:
    APhysCollisionObject& _object;
};

struct RigidbodyObjectDebugInfo {
    bool Enabled = false;
    core::Vector3 LinearVelocity;
    float Mass = 0;
    float LinearDamping = 0;
    bool IsKinematic = false;
    bool OverrideGravity = false;
    float Friction = 0;
    float RollingFriction = 0;
    float Restitution = 0;
    std::vector<ShapeDebugInfo> CollisionShapeInfos;

    explicit RigidbodyObjectDebugInfo(PhysRigidbodyObject& body);
    void Update();
    /// Writes back everything except the velocity and the shapes. Always enables the body.
    void Apply();

private:
    PhysRigidbodyObject& _body;
};

struct TransformDebugInfo {
    core::Vector3 Position;
    core::Vector3 Rotation; // degrees
    core::Vector3 Scale;
    std::string OutsideID;
    bool IsRigidbody = false;
    int32_t CollidersNum = 0;
    std::string Parent;
    int32_t ChildrenNum = 0;
    std::string Tag;
    int32_t Layer = 0;

    explicit TransformDebugInfo(PhysTransform& transform);
    void Update();
    /// Writes position, rotation and scale back to the transform.
    void Apply();

private:
    PhysTransform& _transform;
};

} // namespace physics
