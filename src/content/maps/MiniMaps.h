#pragma once

#include "battle/hud/panels/MiniMapData.h"
#include "content/maps/Maps.h"

namespace content {

/// The small maps of a match, drawn from the pieces of the large ones.
battle::MiniMapDatabaseAssets MiniMaps(const std::vector<Map>& maps);

} // namespace content
