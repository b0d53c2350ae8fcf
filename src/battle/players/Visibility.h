#pragma once

#include "core/ids/Ids.h"
#include "core/math/Vectors.h"

// Visibility checks for the local player's camera.

namespace battle {

/// Checks what the local player's camera sees in the current frame.
class ILocalPlayerCameraVisionController {
public:
    virtual ~ILocalPlayerCameraVisionController() = default;
    /// Whether a point is inside the view cone, ignoring obstacles.
    virtual bool IsInCone(const core::Vector3& point) const = 0;
    /// Whether there is no wall between the camera and a point.
    virtual bool IsUnobstructed(const core::Vector3& point) const = 0;
};

/// Stores which players the camera saw at the last check, a moment ago. Unknown players count as not visible.
class ILocalPlayerCameraVisibilityProvider {
public:
    virtual ~ILocalPlayerCameraVisibilityProvider() = default;
    virtual bool IsInCone(core::EntityId player) const = 0;
    virtual bool IsUnobstructed(core::EntityId player) const = 0;
    virtual bool IsVisible(core::EntityId player) const = 0;
};

} // namespace battle
