#pragma once

#include "platform/scene/SceneObject.h"

namespace core {

/// Keeps scene objects that come and go often.
class IPool {
public:
    virtual ~IPool() = default;
    /// An active object made from the template of that name, or one used before.
    virtual platform::SceneObject& Spawn(std::string_view name) = 0;
    /// Takes the object back until it is needed again.
    virtual void Despawn(platform::SceneObject& sceneObject) = 0;
};

} // namespace core
