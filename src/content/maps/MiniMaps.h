#pragma once

#include "battle/hud/panels/MiniMapData.h"
#include "content/maps/Maps.h"

namespace content {

/// Returns the minimaps, drawn from the pieces of the maps.
battle::MiniMapDatabaseAssets MiniMaps(const std::vector<Map>& maps);

} // namespace content
