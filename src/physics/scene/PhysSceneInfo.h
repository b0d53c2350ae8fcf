#pragma once

#include "core/collections/Dictionary.h"
#include "core/math/Vectors.h"
#include "physics/PhysTransformID.h"

#include <boost/functional/hash.hpp>
#include <boost/uuid/uuid.hpp>
#include <cstdint>
#include <string>
#include <variant>
#include <vector>

namespace physics {

using Guid = boost::uuids::uuid;

/// Reads an id from 32 digits in groups joined by hyphens; other text is an error.
Guid ParseGuid(const std::string& text);

struct PhysTransformInfo {
    std::string Name;
    PhysTransformID InsideId; // unique within one scene
    core::Vector3 Position;   // world
    core::Vector3 Rotation;   // world, degrees
    PhysTransformID ParentInsideId;
    int32_t Layer = 0;
    std::string Tag; // empty: the parent's
    core::Vector3 Scale{1, 1, 1};
    bool IsStatic = false;

    bool operator==(const PhysTransformInfo&) const = default;
};

// The shapes a collider can have. Measures are in the transform's own space, before its scale.

struct PhysColliderBoxInfo {
    core::Vector3 Center;
    core::Vector3 Size; // full edges

    bool operator==(const PhysColliderBoxInfo&) const = default;
};

struct PhysColliderCapsuleInfo {
    core::Vector3 Center;
    float Radius = 0;
    float Height = 0;      // end to end, caps included
    int32_t Direction = 1; // 0 along x, 1 along y, 2 along z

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

/// One collider on a transform; several on one transform form a compound.
struct PhysColliderInfo {
    /// The kinds are in the order of their codes in a stored scene.
    using Kinds =
        std::variant<PhysColliderBoxInfo, PhysColliderCapsuleInfo, PhysColliderMeshInfo, PhysColliderSphereInfo>;

    PhysTransformID TransformId;
    bool IsTrigger = false;
    int32_t EBodyLimb = -1;  // -1: not a hit collider
    std::string PhysMatName; // empty: no material
    Kinds Shape;

    bool operator==(const PhysColliderInfo&) const = default;
};

struct PhysRigidbodyInfo {
    PhysTransformID TransformId;
    float Mass = 1;
    bool UseGravity = false; // true takes the world's gravity away from the body
    bool IsKinematic = false;
    int32_t FreezeMask = 0; // 2, 4, 8 position x, y, z; 16, 32, 64 rotation x, y, z

    bool operator==(const PhysRigidbodyInfo&) const = default;
};

struct PhysMatInfo {
    std::string Name; // unique within a scene
    float StaticFriction = 0;
    float DynamicFriction = 0;
    float Bounciness = 0;
    int32_t FrictionCombine = 0; // 0 average, 1 multiply, 2 minimum, 3 maximum
    int32_t BouncinessCombine = 0;

    bool operator==(const PhysMatInfo&) const = default;
};

/// Triangles of mesh colliders, unscaled. `Indices` holds three valid places in `Vertices` a triangle.
struct PhysMeshInfo {
    std::string Name;
    Guid MeshId{};
    std::vector<core::Vector3> Vertices;
    std::vector<int32_t> Indices;
    std::vector<core::Vector3> Normals;

    /// Triangles from outside that reach beyond the vertices are an error.
    void CheckTriangles() const;

    bool operator==(const PhysMeshInfo&) const = default;
};

/// What a map or a template of a spawned object is to the physics world.
struct PhysSceneInfo {
    std::vector<PhysTransformInfo> Transforms; // parents come before their children
    std::vector<PhysColliderInfo> Colliders;
    std::vector<PhysRigidbodyInfo> Rigidbodies;
    std::vector<PhysMatInfo> PhysMatInfos;
    core::Dictionary<Guid, PhysMeshInfo, boost::hash<Guid>> PhysMeshInfos;
};

} // namespace physics
