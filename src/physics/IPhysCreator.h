#pragma once

#include "core/ids/Ids.h"
#include "core/runtime/Event.h"

#include <memory>
#include <string>
#include <vector>

namespace physics {

class PhysTransform;
struct PhysSceneInfo;

/// Creates and destroys the physics objects of entities.
class IPhysCreator {
public:
    virtual ~IPhysCreator() = default;

    /// Gives the entity an existing transform, e.g. a part of the map.
    virtual void AttachToExistingTransform(core::EntityId id, const std::string& transformName) = 0;
    /// Creates an object from the named physics template. Its first transform becomes the entity's. Returns an empty
    /// list if the world has been disposed.
    virtual std::vector<std::shared_ptr<PhysTransform>> CreatePhysObject(const std::string& name,
                                                                         core::EntityId id) = 0;
    /// Creates a whole scene. Its collision objects get the entity's id, but the entity gets no transform.
    virtual std::vector<std::shared_ptr<PhysTransform>> CreateScene(const PhysSceneInfo& scene, core::EntityId id) = 0;
    virtual void Destroy(core::EntityId id) = 0;
    virtual void SetActive(core::EntityId id, bool isActive) = 0;

    core::Event<const std::string&, const std::vector<std::shared_ptr<PhysTransform>>&> OnPhysObjectSpawned;
    core::Event<PhysTransform&> OnPhysObjectDisposed; // raised with the root transform
};

} // namespace physics
