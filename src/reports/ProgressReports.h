#pragma once

#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "reports/Analytics.h"

// A second service hears of a few deeds alone, and has its own words for them.

namespace reports {

class IProgressReports {
public:
    virtual ~IProgressReports() = default;
    /// Reports a new level, with what the player has now, by name.
    virtual void LevelUp(int32_t level, const core::Dictionary<std::string, int32_t>& resources) = 0;
    virtual void InAppPurchase(const std::string& purchaseId, const std::string& purchaseType, int32_t count,
                               int32_t price, const std::string& currency) = 0;
    /// The number of a lesson that is done; −1 for the start, −2 for the end.
    virtual void Tutorial(int32_t step) = 0;
};

/// Goes where all reports go, under names of its own.
class ProgressReports final : public core::Implements<IProgressReports> {
public:
    explicit ProgressReports(IAnalyticsProvider& provider) : _provider(provider) {}

    void LevelUp(int32_t level, const core::Dictionary<std::string, int32_t>& resources) override;
    void InAppPurchase(const std::string& purchaseId, const std::string& purchaseType, int32_t count, int32_t price,
                       const std::string& currency) override;
    void Tutorial(int32_t step) override;

private:
    IAnalyticsProvider& _provider;
};

} // namespace reports
