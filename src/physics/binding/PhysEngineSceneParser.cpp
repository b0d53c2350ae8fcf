/*
 * Turns marked scene objects into a stored physics scene. Parse first gathers the objects, then
 * Build gives each one an id and describes its transform, colliders and rigid body under that id.
 * Parents are found through a map of the objects already handled, so the order of the list decides
 * which links can be made. Meshes and materials are kept once per scene, and colliders refer to
 * them by content id and by name.
 */
#include "physics/binding/PhysEngineSceneParser.h"

#include "core/logging/Logger.h"
#include "core/math/QuaternionUtility.h"
#include "physics/scene/SceneText.h"

#include <algorithm>
#include <array>
#include <boost/uuid/name_generator_sha1.hpp>
#include <cmath>
#include <numbers>

namespace physics::PhysEngineSceneParser {

namespace {

constexpr const char* ServerTag = "ServerPhysics";

/// Returns pitch, yaw and roll in radians. Accurate even when looking straight up or down.
std::array<double, 3> AnglesOf(const core::Quaternion& rotation) {
    // Worked in double, because the sums and differences below lose digits when they nearly
    // cancel.
    const double x = rotation.x(), y = rotation.y(), z = rotation.z(), w = rotation.w();
    // Half the sum and half the difference of yaw and roll.
    const double sum = std::atan2(y + z, w - x), difference = std::atan2(y - z, w + x);
    // `down` shrinks to 0 when looking along one pole and `up` along the other, so their ratio
    // gives the pitch without an arcsine. With x = w = 0.7071, `up` is 1.414 and `down` is 0,
    // which gives 2 * atan2(1.414, 1.414), or 90 degrees.
    const double up = std::hypot(w + x, y - z), down = std::hypot(w - x, y + z);
    // Neither length is negative, so pitch stays between -90 and 90 degrees. Yaw and roll can
    // reach a full turn either way.
    return {2 * std::atan2(up - down, up + down), sum + difference, sum - difference};
}

/// Returns Euler angles that convert back to the same rotation as accurately as possible. The second step corrects the
/// rounding errors of the first.
core::Vector3 DegreesOf(const core::Quaternion& rotation) {
    core::Vector3 degrees;
    for (int step = 0; step < 2; ++step) {
        const auto reached = AnglesOf(core::QuaternionUtility::RotationYawPitchRollDeg(degrees));
        for (int axis = 0; axis < 3; ++axis) {
            // Compares the wanted angles with those that the rounded `degrees` really produce, so
            // the second step adds only what the first one missed.
            const double rest = AnglesOf(rotation)[axis] - reached[axis];
            // Takes the short way round: a rest of 350 degrees is added as -10.
            degrees[axis] += std::remainder(rest * 180 / std::numbers::pi, 360);
        }
    }
    return degrees;
}

/// Returns an id calculated from the mesh's contents, so that equal meshes always have the same id.
Guid IdOf(const platform::Mesh& mesh) {
    using IdFrom = boost::uuids::name_generator_sha1;
    // The id of the vertices becomes the namespace for hashing the indices, so the result depends
    // on both. The object's name isn't included, so differently named objects can share a mesh.
    const Guid points = IdFrom(boost::uuids::ns::oid())(mesh.vertices.data(), std::span(mesh.vertices).size_bytes());
    return IdFrom(points)(mesh.indices.data(), std::span(mesh.indices).size_bytes());
}

// Normals and vertices are filled in step, so the same index refers to the same vertex in both
// lists.
PhysMeshInfo MeshInfo(const std::string& name, const Guid& id, const platform::Mesh& mesh) {
    PhysMeshInfo info{.Name = name, .MeshId = id, .Indices = {mesh.indices.begin(), mesh.indices.end()}};
    for (const platform::Vertex& vertex : mesh.vertices) {
        info.Vertices.emplace_back(vertex.position[0], vertex.position[1], vertex.position[2]);
        info.Normals.emplace_back(vertex.normal[0], vertex.normal[1], vertex.normal[2]);
    }
    return info;
}

} // namespace

std::string Parse(const Colliders& colliders, const Rigidbodies& bodies, ViewTransforms& exported) {
    // Build keeps this order, so entry i of `exported` belongs to transform i of the scene.
    // PhysViewSync::Add pairs views with transforms by position in the same way.
    exported = GetTransformsWithColliders(colliders, bodies);
    return SceneText::Write(Build(exported));
}

PhysSceneInfo Build(const ViewTransforms& transforms) {
    PhysSceneInfo scene;
    PhysTransformIDProvider ids;
    TransformIds idsByObject;
    for (const auto& object : transforms) {
        const PhysTransformID id = ids.Generate();
        scene.Transforms.push_back(GetTransformInfo(*object, id, idsByObject));
        // Later objects can now name this one as their parent. A descendant that came earlier in
        // the list has already been linked to a higher ancestor or to none.
        idsByObject[object.Get()] = id;
        object->ForEachOwn<SceneCollider>([&](const SceneCollider& collider) {
            // A collider without a mesh is left out, but its transform stays, which keeps the
            // transforms in line with the list of objects.
            if (const auto info = GetColliderInfo(collider, id, scene)) {
                scene.Colliders.push_back(*info);
            }
        });
        object->ForEachOwn<SceneRigidbody>(
            [&](const SceneRigidbody& body) { scene.Rigidbodies.push_back(GetRigidBodyInfo(body, id)); });
    }
    return scene;
}

ViewTransforms GetTransformsWithColliders(const Colliders& colliders, const Rigidbodies& bodies) {
    ViewTransforms transforms;
    const auto add = [&](const platform::Component& component) {
        const platform::Handle object = component.Object();
        // An object with a body and two colliders passes here three times but is listed once, at
        // its first place.
        if (IsServerCollider(*object) && std::ranges::find(transforms, object) == transforms.end()) {
            transforms.push_back(object);
        }
    };
    for (const SceneRigidbody* body : bodies) {
        add(*body);
    }
    for (const SceneCollider* collider : colliders) {
        if (collider->IsEnabled()) {
            add(*collider);
        }
    }
    return transforms;
}

bool IsServerCollider(const platform::SceneObject& object) {
    return object.Tag() == ServerTag || object.Find<ServerCollider>();
}

PhysTransformInfo GetTransformInfo(const platform::SceneObject& object, PhysTransformID id,
                                   const TransformIds& idsByObject) {
    const platform::SceneObject* parent = object.Parent();
    // An object tagged "ServerPhysics" under a parent tagged "Wall" is stored with the tag "Wall",
    // since its own tag only marks it for export. Without a parent it keeps its own tag.
    PhysTransformInfo info{.Name = object.Name(),
                           .InsideId = id,
                           .Position = object.Position(),
                           .Rotation = DegreesOf(object.Rotation()),
                           .Layer = object.Layer(),
                           .Tag = object.Tag() == ServerTag && parent ? parent->Tag() : object.Tag(),
                           .Scale = object.Scale(),
                           .IsStatic = object.Find<StaticFlag>() != nullptr};
    // Skips ancestors that have no id yet. If none has one, ParentInsideId keeps its default
    // value.
    while (parent && !idsByObject.contains(parent)) {
        parent = parent->Parent();
    }
    if (parent) {
        info.ParentInsideId = idsByObject.at(parent);
    }
    return info;
}

std::optional<PhysColliderInfo> GetColliderInfo(const SceneCollider& collider, PhysTransformID id,
                                                PhysSceneInfo& scene) {
    const auto* limb = collider.Object().Find<BodyLimbBehaviour>();
    const PhysMatInfo& material = collider.Material;
    // A limb of -1 means that the object isn't a hit box of a limb.
    PhysColliderInfo info{.TransformId = id,
                          .IsTrigger = collider.IsTrigger,
                          .EBodyLimb = limb ? static_cast<int32_t>(limb->Limb) : -1,
                          .PhysMatName = material.Name};
    if (const auto* stored = std::get_if<PhysColliderInfo::Kinds>(&collider.Shape)) {
        info.Shape = *stored;
    } else if (const auto* mesh = std::get_if<std::shared_ptr<const platform::Mesh>>(&collider.Shape)) {
        if (!*mesh) {
            return std::nullopt;
        }
        const Guid meshId = IdOf(**mesh);
        info.Shape = PhysColliderMeshInfo{meshId};
        // The first collider that uses a mesh stores it under its object's name; later ones only
        // refer to the id.
        if (!scene.PhysMeshInfos.Has(meshId)) {
            scene.PhysMeshInfos.Add(meshId, MeshInfo(collider.Object().Name(), meshId, **mesh));
        }
    } else {
        const btCollisionShape& other = *std::get<std::shared_ptr<const btCollisionShape>>(collider.Shape);
        core::Logger::LogError("Collider type isn't fully supported {0}", other.getName());
        core::Vector3 low, high;
        // The bounds are taken without rotation or offset, so they are in the collider's local
        // space. Bounds from (-1, 0, -1) to (1, 4, 1) become a box with centre (0, 2, 0) and size
        // (2, 4, 2).
        other.getAabb(btTransform::getIdentity(), low, high);
        info.Shape = PhysColliderBoxInfo{(low + high) * 0.5f, high - low};
    }
    // Materials are told apart by name alone, so the first one with a given name is the one
    // stored.
    if (!material.Name.empty() && !std::ranges::count(scene.PhysMatInfos, material.Name, &PhysMatInfo::Name)) {
        scene.PhysMatInfos.push_back(material);
    }
    return info;
}

PhysRigidbodyInfo GetRigidBodyInfo(const SceneRigidbody& body, PhysTransformID id) {
    PhysRigidbodyInfo info = body.Body;
    info.TransformId = id;
    return info;
}

} // namespace physics::PhysEngineSceneParser
