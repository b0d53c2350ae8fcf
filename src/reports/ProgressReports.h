#pragma once

#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "reports/Analytics.h"

// Analytics reports about the player's levels, purchases and tutorial. The names of their events begin with
// "progress.".

namespace reports {

class IProgressReports {
public:
    virtual ~IProgressReports() = default;
    /// Reports a new level, and the player's current resources by name.
    virtual void LevelUp(int32_t level, const core::Dictionary<std::string, int32_t>& resources) = 0;
    virtual void InAppPurchase(const std::string& purchaseId, const std::string& purchaseType, int32_t count,
                               int32_t price, const std::string& currency) = 0;
    /// Reports the number of a completed lesson; -1 is the start of the tutorial, and -2 its end.
    virtual void Tutorial(int32_t step) = 0;
};

/// Sends the reports to the analytics provider.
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
