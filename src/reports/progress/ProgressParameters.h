#pragma once

#include "meta/levels/Levels.h"
#include "meta/trade/Inventory.h"
#include "reports/Analytics.h"
#include "storage/Statistics.h"

// How reports tell what the player has and has reached.

namespace reports {

/// "cores", "goldkey".
std::string ReportName(meta::ECurrencyType currency);

/// The level, matches, wins and money, in the open event.
reports::IAnalytics& SetRankParameters(reports::IAnalytics& analytics, const meta::PlayerLevelData& level,
                                       const storage::IStatistics& statistics, const meta::IInventory& inventory);

} // namespace reports
