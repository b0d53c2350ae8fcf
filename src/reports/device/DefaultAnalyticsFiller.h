#pragma once

#include "match/ABTestConfig.h"
#include "meta/Stored.h"
#include "meta/levels/Levels.h"
#include "meta/trade/Inventory.h"
#include "reports/Analytics.h"
#include "shell/settings/Settings.h"
#include "storage/Statistics.h"

namespace reports {

/// Adds the parameters that reports share, e.g. the player's possessions and progress, but never a name.
class DefaultAnalyticsFiller final : public core::Implements<reports::IDefaultAnalyticsFiller> {
public:
    DefaultAnalyticsFiller(const match::ABTestConfig& config, const shell::ILocalPlayerProfileStorage& profile,
                           const storage::IStatistics& statistics, const meta::Stored<meta::PlayerLevelData>& level,
                           const meta::IInventory& inventory)
        : _config(config), _profile(profile), _statistics(statistics), _level(level), _inventory(inventory) {}

    reports::IAnalytics& AddParameters(reports::IAnalytics& analytics) override;

private:
    const match::ABTestConfig& _config;
    const shell::ILocalPlayerProfileStorage& _profile;
    const storage::IStatistics& _statistics;
    // Read from the store instead of the level controller, which sends reports itself and so depends on this class.
    const meta::Stored<meta::PlayerLevelData>& _level;
    const meta::IInventory& _inventory;
};

} // namespace reports
