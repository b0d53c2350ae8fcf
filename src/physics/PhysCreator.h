#pragma once

#include "core/container/Implements.h"
#include "physics/IPhysCreator.h"
#include "physics/PhysWorld.h"
#include "physics/TransformDatabase.h"
#include "physics/scene/PhysSpawner.h"

namespace physics {

class PhysCreator final : public core::Implements<IPhysCreator> {
public:
    PhysCreator(const IPhysSpawner& spawner, IPhysWorld& world, ITransformDatabase& transforms)
        : _spawner(spawner), _world(world), _transforms(transforms) {}

    void AttachToExistingTransform(core::EntityId id, const std::string& transformName) override;
    PhysTransforms CreatePhysObject(const std::string& name, core::EntityId id) override;
    PhysTransforms CreateScene(const PhysSceneInfo& scene, core::EntityId id) override;
    void Destroy(core::EntityId id) override;
    void SetActive(core::EntityId id, bool isActive) override;

private:
    const IPhysSpawner& _spawner;
    IPhysWorld& _world;
    ITransformDatabase& _transforms;
};

} // namespace physics
