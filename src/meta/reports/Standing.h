#pragma once

#include "meta/levels/Levels.h"
#include "meta/trade/Inventory.h"
#include "storage/Analytics.h"
#include "storage/Statistics.h"

// How reports tell what the player has and has reached.

namespace meta {

/// "cores", "goldkey".
std::string ReportName(ECurrencyType currency);

/// The level, matches, wins and money, in the open event.
storage::IAnalytics& SetRankParameters(storage::IAnalytics& analytics, const PlayerLevelData& level,
                                       const storage::IStatistics& statistics, const IInventory& inventory);

} // namespace meta
