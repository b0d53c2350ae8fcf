#pragma once

#include "meta/levels/Levels.h"
#include "meta/trade/Inventory.h"
#include "reports/Analytics.h"
#include "storage/Statistics.h"

// How reports describe the player's possessions and progress.

namespace reports {

/// Returns the currency's name in reports, like "cores" or "goldkey".
std::string ReportName(meta::ECurrencyType currency);

/// Adds the player's level, matches, wins and Cores to the open event.
reports::IAnalytics& SetRankParameters(reports::IAnalytics& analytics, const meta::PlayerLevelData& level,
                                       const storage::IStatistics& statistics, const meta::IInventory& inventory);

} // namespace reports
