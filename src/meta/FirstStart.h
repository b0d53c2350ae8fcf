#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "meta/levels/LevelController.h"
#include "meta/loadout/LoadoutSettings.h"
#include "storage/IDataService.h"

// The items that new players start with, and the import of progress from earlier versions.

namespace meta {

/// Stored progress through the old ranks, which levels have replaced.
struct LegacyPlayerProgressData {
    static constexpr const char* StoreKey = "PlayerProgressModel";

    int32_t RankLevel = 0;
    int32_t Wins = 0;
};
BOOST_DESCRIBE_STRUCT(LegacyPlayerProgressData, (), (RankLevel, Wins))

/// The weapon skins that players earned with one of the old ranks, which levels have replaced.
struct RankModel {
    int32_t Level = 0;
    std::vector<std::string> WeaponSkins;
};
BOOST_DESCRIBE_STRUCT(RankModel, (), (Level, WeaponSkins))

/// The config record "RankModels".
struct RankModelsDatabaseAsset {
    static constexpr const char* ConfigName = "RankModels";

    std::vector<RankModel> Models;
};
BOOST_DESCRIBE_STRUCT(RankModelsDatabaseAsset, (), (Models))

/// Gives players their first skin, items and weapons, and converts progress from older versions. Runs at every start,
/// but grants each item only once.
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
    /// Grants the weapon skins of the old ranks that the player had reached, and equips the default weapons. Runs only
    /// once.
    void CompensateRanks(int32_t oldRank);
    /// Grants all free weapons, and the reward weapons of levels already reached: an update may have added some.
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
