#pragma once

#include "core/container/Implements.h"
#include "meta/Stored.h"
#include "meta/levels/Levels.h"
#include "meta/trade/Inventory.h"
#include "meta/weapons/PlayerWeapons.h"
#include "reports/Analytics.h"
#include "reports/ProgressReports.h"

namespace meta {

/// The config record "LevelModels": all player levels with their rewards.
struct LevelModelsDatabaseAsset {
    static constexpr const char* ConfigName = "LevelModels";

    std::vector<LevelModel> LevelModels;
};
BOOST_DESCRIBE_STRUCT(LevelModelsDatabaseAsset, (), (LevelModels))

/// The table of levels. Throws if a level is missing or needs no EXP to complete.
class LevelModelDatabase final : public core::Extends<core::ADatabase<int32_t, LevelModel>> {
public:
    explicit LevelModelDatabase(const LevelModelsDatabaseAsset& asset);
};

/// Grants the rewards for reaching a level.
class LevelRewardsProvider final {
public:
    LevelRewardsProvider(IInventory& inventory, IPlayerWeaponsController& weapons)
        : _inventory(inventory), _weapons(weapons) {}

    void AddLevelRewards(const LevelModel& level);

private:
    IInventory& _inventory;
    IPlayerWeaponsController& _weapons;
};

class PlayerLevelController final : public core::Implements<IPlayerLevelController> {
public:
    /// Repairs stored data: clamps the level to the valid range. If an update has lowered the EXP that the level needs,
    /// and the player already has enough, the player levels up and keeps the surplus.
    PlayerLevelController(Stored<PlayerLevelData>& stored, const ILevelModelDatabase& levels,
                          LevelRewardsProvider& rewards);

    bool AddExp(int32_t exp) override;
    const PlayerLevelData& Data() const override { return _stored.Get(); }
    const LevelModel& Model() const override { return *_levels.Get(Data().Level); }

private:
    void LevelUp();

    Stored<PlayerLevelData>& _stored;
    const ILevelModelDatabase& _levels;
    LevelRewardsProvider& _rewards;
};

/// Sends an analytics event for each new level.
class PlayerLevelControllerAnalytics final {
public:
    PlayerLevelControllerAnalytics(IPlayerLevelController& level, const IInventory& inventory,
                                   reports::IAnalytics& analytics, reports::IProgressReports& progress);

private:
    core::Lifetime _subscription;
};

} // namespace meta
