#pragma once

#include "bots/AiModelDatabase.h"
#include "bots/difficulty/DynamicDifficulty.h"

namespace content {

/// The kinds of bots, from who misses a standing target to who hardly ever misses, and who meets them when.
bots::AiModelDatabaseAssets BotModels();
bots::AiPreferredWeaponsDatabaseAssets BotsPreferredWeapons();
bots::BotArsenalDatabaseAssets BotArsenals();
/// How much better or worse bots play with each step that the score asks for.
bots::AiDynamicDifficultyDatabaseAsset BotDifficulty();
bots::AiNamesDatabaseAssets BotNames();

} // namespace content
