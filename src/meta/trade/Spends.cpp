/*
 * Sends each purchase to two receivers, the progress reports and the analytics event "spends". The
 * public methods only choose an object type and pass it on to Send, which adds the player's
 * current state to the event.
 */
#include "meta/trade/Spends.h"

#include "core/logging/TryOrLog.h"
#include "reports/progress/ProgressParameters.h"

#include <boost/algorithm/string/case_conv.hpp>

namespace meta {

void SpendsAnalytics::SendPurchase(const std::string& productId, ECurrencyType currency, int32_t amount) {
    // Only the type is derived from the lower-case id: "Hero.Skin.Red" gives "skin",
    // "Pack.Cores.Big" gives "pack.cores", and other ids are their own type. The object keeps its
    // original case.
    const std::string id = boost::to_lower_copy(productId, std::locale::classic());
    const char* packOfCores = "pack.cores";
    Send(currency, productId,
         id.find(".skin.") != std::string::npos      ? "skin"
         : id.find(packOfCores) != std::string::npos ? packOfCores
                                                     : id,
         amount);
}

void SpendsAnalytics::SendWeaponUnlock(const std::string& weaponId, int32_t cores) {
    Send(ECurrencyType::Cores, weaponId, "weapon", cores);
}

void SpendsAnalytics::Send(ECurrencyType currency, const std::string& object, const std::string& objectType,
                           int32_t amount) {
    // Both reports share this guard, so an exception in the first also skips the second.
    core::TryOrLog([&] { // the purchase must go through even if the report fails
        _progress.InAppPurchase(objectType, "Consumable", 1, amount, reports::ReportName(currency));
        _analytics.Create("spends")
            .SetParameter("platform", reports::PlatformName())
            .SetParameter("currency", reports::ReportName(currency))
            .SetParameter("object", object)
            .SetParameter("object_type", objectType)
            .SetParameter("amount", amount);
        reports::SetRankParameters(_analytics, _level.Get(), _statistics, _inventory).Flush(true);
    });
}

} // namespace meta
