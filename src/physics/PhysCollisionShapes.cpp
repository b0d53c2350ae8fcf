#include "physics/PhysCollisionShapes.h"

#include "core/Errors.h"

#include <cmath>

namespace physics {

PhysCollisionBox::PhysCollisionBox(const PhysColliderBoxInfo& info, const core::Vector3& scale) : Size(info.Size) {
    _shape = std::make_unique<btBoxShape>(Size * 0.5f);
    _shape->setLocalScaling(scale);
    Offset = info.Center * scale;
}

PhysCollisionSphere::PhysCollisionSphere(const PhysColliderSphereInfo& info, const core::Vector3& scale)
    : Radius(info.Radius) {
    _shape = std::make_unique<btSphereShape>(Radius);
    _shape->setLocalScaling(scale);
    Offset = info.Center * scale;
    LocalScaling = _shape->getLocalScaling();
}

PhysCollisionCapsule::PhysCollisionCapsule(const PhysColliderCapsuleInfo& info, const core::Vector3& scale)
    : Radius(info.Radius), TotalHeight(info.Height), Height(TotalHeight - 2 * Radius) {
    constexpr float ScaleTolerance = 0.001f;
    const int axis = info.Direction == 0 || info.Direction == 2 ? info.Direction : 1;
    core::Vector3 scaling = scale;
    if (std::abs(scaling[axis] - 1) > ScaleTolerance) {
        Height *= scaling[axis];
        scaling[axis] = 1;
    }
    if (axis == 0) {
        _shape = std::make_unique<btCapsuleShapeX>(Radius, Height);
    } else if (axis == 1) {
        _shape = std::make_unique<btCapsuleShape>(Radius, Height);
    } else {
        _shape = std::make_unique<btCapsuleShapeZ>(Radius, Height);
    }
    _shape->setLocalScaling(scaling);
    Offset = info.Center * scaling;
}

PhysCollisionMesh::PhysCollisionMesh(const PhysMeshInfo& mesh, const core::Vector3& scale)
    : _triangles(std::make_unique<btTriangleMesh>()) {
    mesh.CheckTriangles();
    if (mesh.Indices.empty()) {
        throw core::ArgumentError("The mesh \"" + mesh.Name + "\" has no triangles to collide with.", "mesh");
    }
    for (const core::Vector3& vertex : mesh.Vertices) {
        _triangles->findOrAddVertex(vertex, false); // merging equal vertices takes seconds on large maps
    }
    for (size_t i = 0; i < mesh.Indices.size(); i += 3) {
        _triangles->addTriangleIndices(mesh.Indices[i], mesh.Indices[i + 1], mesh.Indices[i + 2]);
    }
    _shape = std::make_unique<btBvhTriangleMeshShape>(_triangles.get(), true);
    _shape->setLocalScaling(scale);
}

PhysCollisionMesh::~PhysCollisionMesh() {
    _shape.reset(); // must be destroyed before the triangles that it refers to
}

PhysCollisionCompound::PhysCollisionCompound(std::vector<std::unique_ptr<APhysCollisionShape>> shapes)
    : _shapes(std::move(shapes)) {
    auto compound = std::make_unique<btCompoundShape>();
    for (const auto& shape : _shapes) {
        compound->addChildShape(btTransform(btQuaternion::getIdentity(), shape->Offset),
                                &shape->NativeCollisionShape());
    }
    _shape = std::move(compound);
}

PhysCollisionCompound::~PhysCollisionCompound() {
    _shape.reset(); // must be destroyed before the shapes that it refers to
}

namespace {

struct ShapeMaker {
    const PhysSceneInfo& scene;
    const core::Vector3& scale;

    std::unique_ptr<APhysCollisionShape> operator()(const PhysColliderBoxInfo& box) const {
        return std::make_unique<PhysCollisionBox>(box, scale);
    }
    std::unique_ptr<APhysCollisionShape> operator()(const PhysColliderSphereInfo& sphere) const {
        return std::make_unique<PhysCollisionSphere>(sphere, scale);
    }
    std::unique_ptr<APhysCollisionShape> operator()(const PhysColliderCapsuleInfo& capsule) const {
        return std::make_unique<PhysCollisionCapsule>(capsule, scale);
    }
    std::unique_ptr<APhysCollisionShape> operator()(const PhysColliderMeshInfo& mesh) const {
        return std::make_unique<PhysCollisionMesh>(scene.PhysMeshInfos.At(mesh.MeshGuid), scale);
    }
};

} // namespace

std::unique_ptr<APhysCollisionShape> MakeShape(std::span<const PhysColliderInfo> colliders, const PhysSceneInfo& scene,
                                               const core::Vector3& scale) {
    if (colliders.empty()) {
        throw core::ArgumentError("A collision object needs a collider.", "colliders");
    }
    std::vector<std::unique_ptr<APhysCollisionShape>> shapes;
    for (const PhysColliderInfo& collider : colliders) {
        shapes.push_back(std::visit(ShapeMaker{scene, scale}, collider.Shape));
    }
    return shapes.size() == 1 ? std::move(shapes.front()) : std::make_unique<PhysCollisionCompound>(std::move(shapes));
}

} // namespace physics
