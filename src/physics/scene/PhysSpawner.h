#pragma once

#include "core/container/Implements.h"
#include "physics/PhysSettings.h"
#include "physics/scene/PhysSceneInfo.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace physics {

class IPhysWorld;
class PhysTransform;

/// Reads stored templates for spawned objects, and adds scenes to the world.
class IPhysSpawner {
public:
    virtual ~IPhysSpawner() = default;
    /// Adds the scene's materials and transforms to the world, without colliders or rigid bodies.
    virtual std::vector<std::shared_ptr<PhysTransform>> SpawnScene(const PhysSceneInfo& scene) = 0;
    /// Reads a scene from text, and adds its materials and transforms to the world.
    virtual std::vector<std::shared_ptr<PhysTransform>> SpawnScene(std::string_view text) = 0;
    /// Reads and returns the template for this name, or the default template if there is none. Adds nothing to the
    /// world.
    virtual PhysSceneInfo SpawnSerializedTemplate(std::string name) const = 0;
};

class PhysSpawner final : public core::Implements<IPhysSpawner> {
public:
    PhysSpawner(IPhysWorld& world, const IPhysSettings& settings) : _world(world), _settings(settings) {}

    std::vector<std::shared_ptr<PhysTransform>> SpawnScene(const PhysSceneInfo& scene) override;
    std::vector<std::shared_ptr<PhysTransform>> SpawnScene(std::string_view text) override;
    PhysSceneInfo SpawnSerializedTemplate(std::string name) const override;

private:
    IPhysWorld& _world;
    const IPhysSettings& _settings;
};

} // namespace physics
