#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "meta/levels/LevelController.h"
#include "meta/loadout/LoadoutSettings.h"
#include "storage/IDataService.h"

// What a new player begins with, and what the player of an earlier version brings along.

namespace meta {

/// What is stored of the ranks that levels have replaced.
struct LegacyPlayerProgressData {
    static constexpr const char* StoreKey = "PlayerProgressModel";

    int32_t RankLevel = 0;
    int32_t Wins = 0;
};
BOOST_DESCRIBE_STRUCT(LegacyPlayerProgressData, (), (RankLevel, Wins))

/// What one of the old ranks gave.
struct RankModel {
    int32_t Level = 0;
    std::vector<std::string> WeaponSkins;
};
BOOST_DESCRIBE_STRUCT(RankModel, (), (Level, WeaponSkins))

/// The record "RankModels".
struct RankModelsDatabaseAsset {
    static constexpr const char* ConfigName = "RankModels";

    std::vector<RankModel> Models;
};
BOOST_DESCRIBE_STRUCT(RankModelsDatabaseAsset, (), (Models))

/// Runs at every start, and gives everything once.
class FirstStart final : public core::Implements<core::IInitializablePriority> {
public:
    FirstStart(storage::IDataService& store, IInventory& inventory, Stored<PlayerLevelData>& level,
               const ILevelModelDatabase& levels, LevelRewardsProvider& rewards, IPlayerWeaponsController& weapons,
               ILoadoutSettingsProvider& loadout, const RankModelsDatabaseAsset& ranks)
        : _store(store),
          _inventory(inventory),
          _level(level),
          _levels(levels),
          _rewards(rewards),
          _weapons(weapons),
          _loadout(loadout),
          _ranks(ranks) {}

    core::EInitializePriority InitializePriority() const override { return core::EInitializePriority::High; }
    void Initialize() override;

private:
    void ImportSkins();
    void BeginLevels(int32_t oldRank);
    /// The skins that the old ranks gave.
    void CompensateRanks(int32_t oldRank);
    /// Gives the weapons that cost nothing, and those of the levels behind the player, since an update.
    void GiveNewWeapons();

    storage::IDataService& _store;
    IInventory& _inventory;
    Stored<PlayerLevelData>& _level;
    const ILevelModelDatabase& _levels;
    LevelRewardsProvider& _rewards;
    IPlayerWeaponsController& _weapons;
    ILoadoutSettingsProvider& _loadout;
    const RankModelsDatabaseAsset& _ranks;
};

} // namespace meta
