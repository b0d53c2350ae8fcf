#pragma once

#include "physics/BodyLimb.h"
#include "physics/binding/PhysViewSync.h"
#include "physics/scene/PhysSceneInfo.h"
#include "platform/drawing/Mesh.h"

#include <BulletCollision/CollisionShapes/btCollisionShape.h>

#include <map>

namespace physics {

// What an object of a scene is to matches. It is exported ahead of them: no match has such components.

/// Marks an object whose colliders and body are exported. The tag "ServerPhysics" does, too.
class ServerCollider final : public platform::Component {};

/// Marks an object that never moves.
class StaticFlag final : public platform::Component {};

/// Says which limb is hit at the object.
class BodyLimbBehaviour final : public platform::Component {
public:
    EBodyLimb Limb = EBodyLimb::Body;
};

/// What the object stops, in its own space.
class SceneCollider final : public platform::Component {
public:
    /// A ball, capsule or box as it is stored, a mesh, or another shape of Bullet's, which becomes the box around it.
    using Kinds = std::variant<PhysColliderInfo::Kinds, std::shared_ptr<const platform::Mesh>,
                               std::shared_ptr<const btCollisionShape>>;

    SceneCollider(Kinds shape, bool isTrigger, PhysMatInfo material)
        : Shape(std::move(shape)), IsTrigger(isTrigger), Material(std::move(material)) {}

    Kinds Shape;
    bool IsTrigger;
    PhysMatInfo Material; // none without a name
};

class SceneRigidbody final : public platform::Component {
public:
    PhysRigidbodyInfo Body; // of no transform yet
};

/// Makes the physics scene of a map or template from its objects.
namespace PhysEngineSceneParser {

using Colliders = std::vector<SceneCollider*>;
using Rigidbodies = std::vector<SceneRigidbody*>;
using MadeTransforms = std::map<const platform::SceneObject*, PhysTransformID>;

/// The scene as text, and the objects in it in the order of its transforms.
std::string Parse(const Colliders& colliders, const Rigidbodies& bodies, ViewTransforms& exported);
PhysSceneInfo Build(const ViewTransforms& transforms);
/// The marked objects: first those with a body, then those with a collider that is enabled.
ViewTransforms GetTransformsWithColliders(const Colliders& colliders, const Rigidbodies& bodies);
bool IsServerCollider(const platform::SceneObject& object);

/// The parent is the nearest object above that was made before.
PhysTransformInfo GetTransformInfo(const platform::SceneObject& object, PhysTransformID id, const MadeTransforms& made);
/// Adds its material and mesh to the scene, if they are new. Nothing when the mesh is missing.
std::optional<PhysColliderInfo> GetColliderInfo(const SceneCollider& collider, PhysTransformID id,
                                                PhysSceneInfo& scene);
PhysRigidbodyInfo GetRigidBodyInfo(const SceneRigidbody& body, PhysTransformID id);

} // namespace PhysEngineSceneParser
} // namespace physics
