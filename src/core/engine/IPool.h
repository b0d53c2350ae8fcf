#pragma once

#include "platform/scene/SceneObject.h"

namespace core {

/// Reuses scene objects that are created and removed often.
class IPool {
public:
    virtual ~IPool() = default;
    /// Returns an active object: a reused one, or a new copy of the template with this name.
    virtual platform::SceneObject& Spawn(std::string_view name) = 0;
    /// Returns the object to the pool.
    virtual void Despawn(platform::SceneObject& sceneObject) = 0;
};

} // namespace core
