/*
 * Declares the reporting of what players spend, as an interface for the code that takes payments
 * and one implementation. The implementation keeps no data of its own: it reads the level,
 * statistics and inventory through references at the moment of each report. That is why the order
 * of report and payment matters.
 */
#pragma once

#include "core/container/Implements.h"
#include "meta/Stored.h"
#include "meta/levels/Levels.h"
#include "meta/trade/Inventory.h"
#include "reports/Analytics.h"
#include "reports/ProgressReports.h"
#include "storage/Statistics.h"

namespace meta {

/// Reports purchases to analytics, together with the player's funds before the payment. Must be called before the
/// payment.
class ISpendsAnalytics {
public:
    virtual ~ISpendsAnalytics() = default;
    // The amount is what the player really pays, after the discount.
    virtual void SendPurchase(const std::string& productId, ECurrencyType currency, int32_t amount) = 0;
    virtual void SendWeaponUnlock(const std::string& weaponId, int32_t cores) = 0;
};

// Everything passed to the constructor is held by reference and must outlive this object.
class SpendsAnalytics final : public core::Implements<ISpendsAnalytics> {
public:
    SpendsAnalytics(reports::IAnalytics& analytics, reports::IProgressReports& progress,
                    const Stored<PlayerLevelData>& level, const storage::IStatistics& statistics,
                    const IInventory& inventory)
        : _analytics(analytics), _progress(progress), _level(level), _statistics(statistics), _inventory(inventory) {}

    void SendPurchase(const std::string& productId, ECurrencyType currency, int32_t amount) override;
    void SendWeaponUnlock(const std::string& weaponId, int32_t cores) override;

private:
    // The common end of both public methods; objectType is the group that the object is reported
    // under.
    void Send(ECurrencyType currency, const std::string& object, const std::string& objectType, int32_t amount);

    reports::IAnalytics& _analytics;
    reports::IProgressReports& _progress;
    const Stored<PlayerLevelData>& _level; // not IPlayerLevelController, because that depends on this class
    const storage::IStatistics& _statistics;
    const IInventory& _inventory;
};

} // namespace meta
