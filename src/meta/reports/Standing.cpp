/*
 * Prepares values for analytics: currency names in lower case, and the player's level, matches,
 * wins and Cores, which are set on the caller's event.
 */
#include "meta/reports/Standing.h"

#include <boost/algorithm/string/case_conv.hpp>

namespace meta {

std::string ReportName(ECurrencyType currency) {
    // The classic locale keeps the names the same whatever global locale is set.
    return boost::to_lower_copy(core::ToText(currency), std::locale::classic());
}

storage::IAnalytics& SetRankParameters(storage::IAnalytics& analytics, const PlayerLevelData& level,
                                       const storage::IStatistics& statistics, const IInventory& inventory) {
    return analytics.SetParameter("rank", level.Level)
        .SetParameter("matches", GetPlayerRounds(statistics))
        .SetParameter("wins", GetPlayerWins(statistics))
        .SetParameter("cores", inventory.GetAmount(ECurrencyType::Cores));
}

} // namespace meta
