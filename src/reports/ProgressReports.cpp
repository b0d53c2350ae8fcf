/*
 * Turns each call about the player's progress into one event and passes it to the analytics
 * provider at once, keeping nothing between calls.
 */
#include "reports/ProgressReports.h"

namespace reports {

void ProgressReports::LevelUp(int32_t level, const core::Dictionary<std::string, int32_t>& resources) {
    AnalyticsParameters parameters;
    parameters.Set("level", level);
    for (const auto& [name, amount] : resources) {
        // Resources become parameters beside "level", so none of them may have that name. Level 3
        // with 50 "gold" gives level = 3 and gold = 50.
        parameters.Set(name, amount);
    }
    _provider.SendEvent("progress.level_up", parameters);
}

void ProgressReports::InAppPurchase(const std::string& purchaseId, const std::string& purchaseType, int32_t count,
                                    int32_t price, const std::string& currency) {
    AnalyticsParameters parameters;
    parameters.Set("purchase_id", purchaseId);
    parameters.Set("purchase_type", purchaseType);
    parameters.Set("count", count);
    parameters.Set("price", price);
    parameters.Set("currency", currency);
    _provider.SendEvent("progress.purchase", parameters);
}

void ProgressReports::Tutorial(int32_t step) {
    AnalyticsParameters parameters;
    parameters.Set("step", step);
    _provider.SendEvent("progress.tutorial", parameters);
}

} // namespace reports
