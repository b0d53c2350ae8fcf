/*
 * Adds a common set of parameters to the event that the caller has opened, reading the
 * configuration, profile, statistics, level and inventory afresh on each call. It returns the same
 * object, so the caller can go on adding parameters. Some parameters have constant values here,
 * e.g. "forced_ads".
 */
#include "reports/device/DefaultAnalyticsFiller.h"

namespace reports {

reports::IAnalytics& DefaultAnalyticsFiller::AddParameters(reports::IAnalytics& analytics) {
    using enum meta::ECurrencyType;
    // A name of fewer than two characters counts as no group: "A" is reported as "", but "AB" as
    // it is.
    const std::string& group = _config.Settings.ABTestName.Value;
    const storage::StatisticsEntry payments = _statistics.GetGlobalEntry("PaymentsStats");
    analytics.SetParameter("build_number", _config.Settings.VersionCode)
        .SetParameter("ab_group", group.size() >= 2 ? group : "")
        .SetParameter("tester", _profile.PlayerIsTester())
        .SetParameter("forced_ads", false)
        .SetParameter("battles", GetPlayerRounds(_statistics))
        .SetParameter("clan_status", false)
        .SetParameter("clan_name", "")
        .SetParameter("level", _level.Get().Level)
        .SetParameter("paid_total", payments.Total)
        .SetParameter("paid_avg", payments.Average())
        .SetParameter("paid_total_count", payments.Count)
        .SetParameter("profileID", "")
        .SetParameter("server_region", "")
        .SetParameter("social_link", "Undefined")
        .SetParameter("curr_gold", 0);
    // Reported names can differ from the game's: Cores are sent as "curr_silver". The first entry
    // spells out std::pair to give the bare braces after it their type.
    for (const auto& [name, currency] : {std::pair("curr_silver", Cores),
                                         {"curr_key_bronze", BronzeKey},
                                         {"curr_key_silver", SilverKey},
                                         {"curr_key_gold", GoldKey},
                                         {"lootbox_bronze", BronzeLootBox},
                                         {"lootbox_silver", SilverLootBox},
                                         {"lootbox_gold", GoldLootBox}}) {
        analytics.SetParameter(name, _inventory.GetAmount(currency));
    }
    return analytics;
}

} // namespace reports
