#pragma once

#include "physics/binding/PhysViewSync.h"

namespace physics {

/// Lists the scene objects that display the transforms of a map's stored physics scene, in the same order.
class PhysSerializedSceneBehaviour final : public platform::Component {
public:
    ViewTransforms Transforms;
};

} // namespace physics
