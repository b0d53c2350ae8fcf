#pragma once

#include "core/collections/Dictionary.h"
#include "core/math/Vectors.h"
#include "physics/PhysTransformID.h"

#include <boost/describe.hpp>
#include <boost/functional/hash.hpp>
#include <boost/uuid/uuid.hpp>
#include <cstdint>
#include <string>
#include <variant>
#include <vector>

namespace physics {

using Guid = boost::uuids::uuid;

/// Parses an id of 32 hexadecimal digits in groups joined by hyphens; throws if the text has another format.
Guid ParseGuid(const std::string& text);

/// The kind of a piece of a map, e.g. a wall or stairs. Its name is the tag of the piece's transform, which views use
/// to distinguish pieces.
enum class Surface { Floor, Wall, Cover, Ramp, Stairs, Bridge, Water, Barrier, Beam, Glass, Lamp };
BOOST_DESCRIBE_ENUM(Surface, Floor, Wall, Cover, Ramp, Stairs, Bridge, Water, Barrier, Beam, Glass, Lamp)

struct PhysTransformInfo {
    std::string Name;
    PhysTransformID InsideId; // unique within one scene
    core::Vector3 Position;   // in world space
    core::Vector3 Rotation;   // in world space, in degrees
    PhysTransformID ParentInsideId;
    int32_t Layer = 0;
    std::string Tag; // if empty, the parent's tag is used
    core::Vector3 Scale{1, 1, 1};
    bool IsStatic = false;

    bool operator==(const PhysTransformInfo&) const = default;
};

// The shapes of colliders. Sizes are in the transform's local space, before scaling.

struct PhysColliderBoxInfo {
    core::Vector3 Center;
    core::Vector3 Size; // full edge lengths

    bool operator==(const PhysColliderBoxInfo&) const = default;
};

struct PhysColliderCapsuleInfo {
    core::Vector3 Center;
    float Radius = 0;
    float Height = 0;      // total height, including the round ends
    int32_t Direction = 1; // 0 for x, 1 for y, 2 for z

    bool operator==(const PhysColliderCapsuleInfo&) const = default;
};

struct PhysColliderMeshInfo {
    Guid MeshGuid{};

    bool operator==(const PhysColliderMeshInfo&) const = default;
};

struct PhysColliderSphereInfo {
    core::Vector3 Center;
    float Radius = 0;

    bool operator==(const PhysColliderSphereInfo&) const = default;
};

/// A collider of a transform. Several colliders on the same transform form a compound shape.
struct PhysColliderInfo {
    /// Stored scenes contain the shape type's position in this list, so don't change the order.
    using Kinds =
        std::variant<PhysColliderBoxInfo, PhysColliderCapsuleInfo, PhysColliderMeshInfo, PhysColliderSphereInfo>;

    PhysTransformID TransformId;
    bool IsTrigger = false;
    int32_t EBodyLimb = -1;  // -1 if this isn't a hit box
    std::string PhysMatName; // empty for no material
    Kinds Shape;

    bool operator==(const PhysColliderInfo&) const = default;
};

struct PhysRigidbodyInfo {
    PhysTransformID TransformId;
    float Mass = 1;
    bool UseGravity = false; // despite the name, true means that the world's gravity does not affect the body
    bool IsKinematic = false;
    int32_t FreezeMask = 0; // not applied; sum of 2, 4, 8 for position x, y, z and 16, 32, 64 for rotation x, y, z

    bool operator==(const PhysRigidbodyInfo&) const = default;
};

struct PhysMatInfo {
    std::string Name; // unique within a scene
    float StaticFriction = 0;
    float DynamicFriction = 0;
    float Bounciness = 0;
    int32_t FrictionCombine = 0; // not applied; 0: average, 1: multiply, 2: minimum, 3: maximum
    int32_t BouncinessCombine = 0;

    bool operator==(const PhysMatInfo&) const = default;
};

/// The triangles of a mesh collider, unscaled. Every three `Indices` into `Vertices` form a triangle.
struct PhysMeshInfo {
    std::string Name;
    Guid MeshId{};
    std::vector<core::Vector3> Vertices;
    std::vector<int32_t> Indices;
    std::vector<core::Vector3> Normals;

    /// Throws if a triangle is incomplete or refers to a missing vertex.
    void CheckTriangles() const;

    bool operator==(const PhysMeshInfo&) const = default;
};

/// The physics scene of a map, or of a template for spawned objects.
struct PhysSceneInfo {
    std::vector<PhysTransformInfo> Transforms; // parents come before their children
    std::vector<PhysColliderInfo> Colliders;
    std::vector<PhysRigidbodyInfo> Rigidbodies;
    std::vector<PhysMatInfo> PhysMatInfos;
    core::Dictionary<Guid, PhysMeshInfo, boost::hash<Guid>> PhysMeshInfos;
};

} // namespace physics
