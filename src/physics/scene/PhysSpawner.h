#pragma once

#include "core/container/Implements.h"
#include "physics/PhysSettings.h"
#include "physics/scene/PhysSceneInfo.h"

#include <string>

namespace physics {

/// Reads the stored templates of spawned objects.
class IPhysSpawner {
public:
    virtual ~IPhysSpawner() = default;
    /// The template's records, read anew on each call; the world is not touched.
    virtual PhysSceneInfo SpawnSerializedTemplate(std::string name) const = 0;
};

class PhysSpawner final : public core::Implements<IPhysSpawner> {
public:
    explicit PhysSpawner(const IPhysSettings& settings) : _settings(settings) {}

    PhysSceneInfo SpawnSerializedTemplate(std::string name) const override;

private:
    const IPhysSettings& _settings;
};

} // namespace physics
