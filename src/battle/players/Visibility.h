#pragma once

#include "core/ids/Ids.h"
#include "core/math/Vectors.h"

// What the local player's camera can see.

namespace battle {

/// What the local player's camera sees in the present frame.
class ILocalPlayerCameraVisionController {
public:
    virtual ~ILocalPlayerCameraVisionController() = default;
    /// Whether a point is in the picture, whatever stands before it.
    virtual bool IsInCone(const core::Vector3& point) const = 0;
    /// Whether no wall is between a point and the camera.
    virtual bool IsUnobstructed(const core::Vector3& point) const = 0;
};

/// What the camera sees of other players, as they were found some moments ago. Who isn't known is not seen.
class ILocalPlayerCameraVisibilityProvider {
public:
    virtual ~ILocalPlayerCameraVisibilityProvider() = default;
    virtual bool IsInCone(core::EntityId player) const = 0;
    virtual bool IsUnobstructed(core::EntityId player) const = 0;
    virtual bool IsVisible(core::EntityId player) const = 0;
};

} // namespace battle
