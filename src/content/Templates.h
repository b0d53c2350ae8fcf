#pragma once

#include "physics/PhysSettings.h"

namespace content {

/// The physics scenes of what appears during play: bodies, loot, grenades, goals.
std::vector<physics::PhysSerializedTemplate> Templates();

/// Layers, gravity, templates and maps.
physics::RawPhysSettings PhysSettings();

} // namespace content
