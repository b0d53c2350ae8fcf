#pragma once

#include "physics/PhysSettings.h"

namespace content {

/// Who plays may look like one of these; the first is what everybody begins with.
inline constexpr const char* Skins[] = {"Player", "OldMaleSurvivorSkin", "Ranger", "Pilot", "Miner", "Scout", "Robot"};

/// The physics scenes of what appears during play: bodies, loot, grenades, goals.
std::vector<physics::PhysSerializedTemplate> Templates();

/// Layers, gravity, templates and maps.
physics::RawPhysSettings PhysSettings();

} // namespace content
