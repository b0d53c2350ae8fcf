#pragma once

#include "battle/hud/panels/MiniMapData.h"

namespace content {

/// The small maps of a match, drawn from the pieces of the large ones.
battle::MiniMapDatabaseAssets MiniMaps();

} // namespace content
