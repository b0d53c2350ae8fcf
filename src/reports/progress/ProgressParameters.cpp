/*
 * Turns currencies into lower-case report names and puts a player's level, match and win counts
 * and Cores on an event that the caller has opened.
 */
#include "reports/progress/ProgressParameters.h"

#include <boost/algorithm/string/case_conv.hpp>

namespace reports {

std::string ReportName(meta::ECurrencyType currency) {
    // The classic locale keeps the names the same whatever locale is set globally.
    return boost::to_lower_copy(core::ToText(currency), std::locale::classic());
}

reports::IAnalytics& SetRankParameters(reports::IAnalytics& analytics, const meta::PlayerLevelData& level,
                                       const storage::IStatistics& statistics, const meta::IInventory& inventory) {
    return analytics.SetParameter("rank", level.Level)
        .SetParameter("matches", GetPlayerRounds(statistics))
        .SetParameter("wins", GetPlayerWins(statistics))
        .SetParameter("cores", inventory.GetAmount(meta::ECurrencyType::Cores));
}

} // namespace reports
