#pragma once

#include "bots/AiModelDatabase.h"

namespace content {

/// The kinds of bots, from who misses a standing target to who hardly ever misses, and who meets them when.
bots::AiModelDatabaseAssets BotModels();
bots::AiPreferredWeaponsDatabaseAssets BotsPreferredWeapons();
bots::BotArsenalDatabaseAssets BotArsenals();
bots::AiNamesDatabaseAssets BotNames();

} // namespace content
