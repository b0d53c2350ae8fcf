#pragma once

#include "physics/binding/PhysViewSync.h"

namespace physics {

/// On one object of a map's scene: its objects that show the transforms of the stored physics scene, in their order.
class PhysSerializedSceneBehaviour final : public platform::Component {
public:
    ViewTransforms Transforms;
};

} // namespace physics
