#pragma once

#include "physics/BodyLimb.h"
#include "physics/binding/PhysViewSync.h"
#include "physics/scene/PhysSceneInfo.h"
#include "platform/drawing/Mesh.h"

#include <BulletCollision/CollisionShapes/btCollisionShape.h>

#include <map>

namespace physics {

// Components that define the physics of scene objects. Their data is exported in advance; running matches don't use the
// components themselves.

/// Marks an object whose colliders and rigid body are exported. The tag "ServerPhysics" has the same effect.
class ServerCollider final : public platform::Component {};

/// Marks an object that never moves.
class StaticFlag final : public platform::Component {};

/// Marks this object as the hit box of a limb.
class BodyLimbBehaviour final : public platform::Component {
public:
    EBodyLimb Limb = EBodyLimb::Body;
};

/// A collider, in the object's local space.
class SceneCollider final : public platform::Component {
public:
    /// A sphere, capsule or box in its stored form, a mesh, or another Bullet shape, which is exported as its bounding
    /// box.
    using Kinds = std::variant<PhysColliderInfo::Kinds, std::shared_ptr<const platform::Mesh>,
                               std::shared_ptr<const btCollisionShape>>;

    SceneCollider(Kinds shape, bool isTrigger, PhysMatInfo material)
        : Shape(std::move(shape)), IsTrigger(isTrigger), Material(std::move(material)) {}

    Kinds Shape;
    bool IsTrigger;
    PhysMatInfo Material; // ignored if its name is empty
};

class SceneRigidbody final : public platform::Component {
public:
    PhysRigidbodyInfo Body; // TransformId is only set when exporting
};

/// Exports the physics scene of a map or template from its scene objects.
namespace PhysEngineSceneParser {

using Colliders = std::vector<SceneCollider*>;
using Rigidbodies = std::vector<SceneRigidbody*>;
using TransformIds = std::map<const platform::SceneObject*, PhysTransformID>;

/// Returns the scene as text. Fills `exported` with its objects, in the order of the scene's transforms.
std::string Parse(const Colliders& colliders, const Rigidbodies& bodies, ViewTransforms& exported);
PhysSceneInfo Build(const ViewTransforms& transforms);
/// Returns the objects that are marked for export: first those with a rigid body, then those with an enabled collider.
ViewTransforms GetTransformsWithColliders(const Colliders& colliders, const Rigidbodies& bodies);
bool IsServerCollider(const platform::SceneObject& object);

/// Describes an object's transform. Its parent is the nearest ancestor that was exported before it.
PhysTransformInfo GetTransformInfo(const platform::SceneObject& object, PhysTransformID id,
                                   const TransformIds& idsByObject);
/// Describes a collider, and adds its material and mesh to the scene if they are new. Returns nullopt if the mesh is
/// missing.
std::optional<PhysColliderInfo> GetColliderInfo(const SceneCollider& collider, PhysTransformID id,
                                                PhysSceneInfo& scene);
PhysRigidbodyInfo GetRigidBodyInfo(const SceneRigidbody& body, PhysTransformID id);

} // namespace PhysEngineSceneParser
} // namespace physics
