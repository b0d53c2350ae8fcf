#pragma once

#include "physics/binding/PhysViewSync.h"

namespace physics {

/// Names the objects of a map's scene that show the transforms of the stored physics scene, in their order.
class PhysSerializedSceneBehaviour final : public platform::Component {
public:
    ViewTransforms Transforms;
};

} // namespace physics
