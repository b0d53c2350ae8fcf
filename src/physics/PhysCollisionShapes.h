#pragma once

#include "core/math/Vectors.h"
#include "physics/scene/PhysSceneInfo.h"

#include <btBulletCollisionCommon.h>
#include <memory>
#include <span>
#include <vector>

namespace physics {

/// Owns a Bullet shape and everything it refers to.
class APhysCollisionShape {
public:
    virtual ~APhysCollisionShape() = default;
    btCollisionShape& NativeCollisionShape() const { return *_shape; }

    core::Vector3 Offset; // from the transform's position to the shape's centre

protected:
    std::unique_ptr<btCollisionShape> _shape;
};

class PhysCollisionBox final : public APhysCollisionShape {
public:
    PhysCollisionBox(const PhysColliderBoxInfo& info, const core::Vector3& scale);

    const core::Vector3 Size; // full edge lengths, unscaled
};

class PhysCollisionSphere final : public APhysCollisionShape {
public:
    PhysCollisionSphere(const PhysColliderSphereInfo& info, const core::Vector3& scale);

    const float Radius; // unscaled
    core::Vector3 LocalScaling;
};

/// Scaling along the capsule's axis only stretches its straight part, so that the ends stay round.
class PhysCollisionCapsule final : public APhysCollisionShape {
public:
    PhysCollisionCapsule(const PhysColliderCapsuleInfo& info, const core::Vector3& scale);

    const float Radius;      // unscaled
    const float TotalHeight; // including the round ends, unscaled
    float Height;            // length of the straight part, scaled
};

class PhysCollisionMesh final : public APhysCollisionShape {
public:
    PhysCollisionMesh(const PhysMeshInfo& mesh, const core::Vector3& scale);
    ~PhysCollisionMesh() override;

private:
    std::unique_ptr<btTriangleMesh> _triangles;
};

/// A shape that combines several others, each with its own offset.
class PhysCollisionCompound final : public APhysCollisionShape {
public:
    explicit PhysCollisionCompound(std::vector<std::unique_ptr<APhysCollisionShape>> shapes);
    ~PhysCollisionCompound() override;

    const std::vector<std::unique_ptr<APhysCollisionShape>>& Shapes() const { return _shapes; }

private:
    std::vector<std::unique_ptr<APhysCollisionShape>> _shapes;
};

/// Creates the shape for all colliders of one transform; throws if there are none.
std::unique_ptr<APhysCollisionShape> MakeShape(std::span<const PhysColliderInfo> colliders, const PhysSceneInfo& scene,
                                               const core::Vector3& scale);

} // namespace physics
