#include "physics/PhysCreator.h"

#include "core/Errors.h"
#include "core/logging/Logger.h"
#include "physics/PhysCollisionObject.h"
#include "physics/PhysTransform.h"

namespace physics {

void PhysCreator::AttachToExistingTransform(core::EntityId id, const std::string& transformName) {
    const auto transform = _world.FindTransformByName(transformName);
    if (!transform) {
        core::Logger::LogError("Can't find transform with name {0}", transformName);
        return;
    }
    if (transform->CollisionObject()) {
        transform->CollisionObject()->Id = id;
    }
    _transforms.Add(id, transform);
}

PhysTransforms PhysCreator::CreatePhysObject(const std::string& name, core::EntityId id) {
    if (_transforms.Has(id)) {
        throw core::DuplicateKeyError("The entity already has a physics object: " + id.ToText(), "id");
    }
    const PhysSceneInfo scene = _spawner.SpawnSerializedTemplate(name);
    if (scene.Transforms.empty()) {
        throw core::ArgumentError("The physics template " + name + " is empty.", "name");
    }
    PhysTransforms transforms = CreateScene(scene, id);
    if (transforms.empty()) {
        return transforms;
    }
    _transforms.Add(id, transforms.front());
    OnPhysObjectSpawned(name, transforms);
    return transforms;
}

PhysTransforms PhysCreator::CreateScene(const PhysSceneInfo& scene, core::EntityId id) {
    PhysTransforms transforms = _world.AddScene(scene);
    try {
        _world.AddPhysComponents(scene, transforms, id);
    } catch (...) {
        for (const auto& transform : transforms) {
            transform->Dispose();
        }
        throw;
    }
    return transforms;
}

void PhysCreator::Destroy(core::EntityId id) {
    if (const auto found = _transforms.Get(id)) {
        const auto transform = found->shared_from_this();
        _transforms.Remove(id); // this also disposes it
        OnPhysObjectDisposed(*transform);
    }
}

void PhysCreator::SetActive(core::EntityId id, bool isActive) {
    if (const auto transform = _transforms.Get(id)) {
        transform->SetActive(isActive);
    }
}

} // namespace physics
