#pragma once

#include "core/container/Implements.h"
#include "meta/trade/Inventory.h"
#include "storage/Analytics.h"

namespace meta {

/// Reports what the player pays for.
class ISpendsAnalytics {
public:
    virtual ~ISpendsAnalytics() = default;
    virtual void SendPurchase(const std::string& productId, ECurrencyType currency, int32_t amount) = 0;
    virtual void SendWeaponUnlock(const std::string& weaponId, int32_t cores) = 0;
};

class SpendsAnalytics final : public core::Implements<ISpendsAnalytics> {
public:
    explicit SpendsAnalytics(storage::IAnalytics& analytics) : _analytics(analytics) {}

    void SendPurchase(const std::string& productId, ECurrencyType currency, int32_t amount) override;
    void SendWeaponUnlock(const std::string& weaponId, int32_t cores) override;

private:
    void Send(ECurrencyType currency, const std::string& object, const std::string& objectType, int32_t amount);

    storage::IAnalytics& _analytics;
};

} // namespace meta
