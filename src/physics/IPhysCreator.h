#pragma once

#include "core/ids/Ids.h"
#include "core/runtime/Event.h"

#include <memory>
#include <string>
#include <vector>

namespace physics {

class PhysTransform;
struct PhysSceneInfo;

/// Makes and ends the physical objects of entities.
class IPhysCreator {
public:
    virtual ~IPhysCreator() = default;

    /// Gives the entity a transform that is there already, as a piece of the map.
    virtual void AttachToExistingTransform(core::EntityId id, const std::string& transformName) = 0;
    /// Makes an object from the named physics template; its first transform is the entity's. Makes nothing once the
    /// world has ended.
    virtual std::vector<std::shared_ptr<PhysTransform>> CreatePhysObject(const std::string& name,
                                                                         core::EntityId id) = 0;
    /// Makes a whole scene whose collision objects carry the id; no entity gets a transform.
    virtual std::vector<std::shared_ptr<PhysTransform>> CreateScene(const PhysSceneInfo& scene, core::EntityId id) = 0;
    virtual void Destroy(core::EntityId id) = 0;
    virtual void SetActive(core::EntityId id, bool isActive) = 0;

    core::Event<const std::string&, const std::vector<std::shared_ptr<PhysTransform>>&> OnPhysObjectSpawned;
    core::Event<PhysTransform&> OnPhysObjectDisposed; // with the root
};

} // namespace physics
