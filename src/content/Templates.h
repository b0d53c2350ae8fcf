#pragma once

#include "physics/PhysSettings.h"

namespace content {

/// The skins that players can wear. Each needs a voice in SoundTables.cpp.
inline constexpr const char* Skins[] = {"Player", "OldMaleSurvivorSkin", "Ranger", "Pilot", "Miner", "Scout", "Robot"};

/// Returns the physics scenes of objects that appear during play: bodies, loot, grenades and objectives.
std::vector<physics::PhysSerializedTemplate> Templates();

/// Returns the physics settings: layers, gravity, templates and maps.
physics::RawPhysSettings PhysSettings();

} // namespace content
