#pragma once

#include "meta/Hints.h"
#include "meta/loadout/LoadoutSettings.h"
#include "meta/quests/QuestDataStorage.h"
#include "meta/rewards/AccumulativeReward.h"
#include "meta/rewards/ClockTamperGuard.h"
#include "meta/rewards/DailyReward.h"
#include "meta/rewards/LootBoxes.h"
#include "meta/rewards/Premium.h"
#include "meta/trade/InventoryController.h"
#include "meta/trade/Products.h"
#include "meta/weapons/PlayerWeapons.h"
#include "meta/weapons/Upgrades.h"
#include "shell/scenes/GameModeSettingsStorage.h"
#include "shell/settings/Settings.h"
#include "storage/Statistics.h"

// All data that makes up a player's progress.

namespace shell {

struct LimitedOfferData {
    meta::ProductId Id;
    std::string ExpiredDate;
};
BOOST_DESCRIBE_STRUCT(LimitedOfferData, (), (Id, ExpiredDate))

/// Limited-time offers for this player. The game no longer creates any, but keeps stored ones in its snapshots.
struct PlayerLimitedOffersData {
    static constexpr const char* StoreKey = "LimitedOffersModel";

    std::vector<LimitedOfferData> Offers;
};
BOOST_DESCRIBE_STRUCT(PlayerLimitedOffersData, (), (Offers))

struct PlayerInventoryData {
    core::Dictionary<meta::TradeItemId, int32_t> Dictionary;
};
BOOST_DESCRIBE_STRUCT(PlayerInventoryData, (), (Dictionary))

/// A snapshot of a player's progress. Fields are null if the snapshot was written by a version that didn't have them.
struct PlayerData {
    /// The folder with sample players, for tests, screenshots and testers.
    static constexpr const char* ConfigKindFolder = "Players";

    std::string DateTime; // UTC
    std::optional<meta::PlayerLevelData> Levels;
    std::optional<meta::PlayerQuestsData> Quests;
    std::optional<meta::PlayerWeaponsData> Weapons;
    std::optional<meta::PlayerWeaponUpgradesData> WeaponUpgrades;
    std::optional<meta::PlayerAbilityUpgradesData> AbilityUpgrades;
    std::optional<meta::PlayerLootBoxProgressData> LootBoxProgress;
    std::optional<meta::PlayerDailyRewardData> DailyReward;
    std::optional<meta::PlayerAccRewardData> LooBoxAccProgress;
    std::optional<meta::PlayerTutorialData> Tutorial;
    std::optional<meta::PlayerTooltipsData> Tooltips;
    std::optional<meta::PlayerNewContentData> NewContent;
    std::optional<PlayerProfileData> Profile;
    std::optional<meta::LoadoutSettingsData> LoadoutSettings;
    std::optional<GameModeSettingsData> GameModeSettings;
    std::optional<PlayerLimitedOffersData> LimitedOffers;
    std::optional<GameSettingsData> GameSettings;
    std::optional<PlayerInventoryData> Inventory;
    std::optional<meta::PremiumAccountPlayerData> Premium;
    std::optional<meta::SeenTimeData> SeenTime; // state of the clock that the dates in the other records refer to
    std::optional<int32_t> Wins;
    std::optional<int32_t> Rounds;

    /// Returns the name, level and experience: "Ada [12]. 340".
    std::string GetDescription() const;
    std::string ToText() const;
};
BOOST_DESCRIBE_STRUCT(PlayerData, (),
                      (DateTime, Levels, Quests, Weapons, WeaponUpgrades, AbilityUpgrades, LootBoxProgress, DailyReward,
                       LooBoxAccProgress, Tutorial, Tooltips, NewContent, Profile, LoadoutSettings, GameModeSettings,
                       LimitedOffers, GameSettings, Inventory, Premium, SeenTime, Wins, Rounds))

/// Reads the player's progress from this device's storage, and writes it back.
class PlayerDataSynchronizer final {
public:
    PlayerDataSynchronizer(storage::IDataService& store, storage::IStatistics& statistics,
                           IGameSettingsProvider& settings, const meta::IPlayerWeaponsController& weapons,
                           const core::IDateTimeProvider& clock)
        : _store(store), _statistics(statistics), _settings(settings), _weapons(weapons), _clock(clock) {}

    /// Creates a snapshot. Records that were never stored are included with their default values, so that restoring the
    /// snapshot also overwrites another player's records.
    PlayerData GetPlayerData();
    /// Overwrites the stored progress, except for records that are null in the snapshot. Nothing can be stored
    /// afterwards, so the game must restart.
    void Set(const PlayerData& data);

private:
    storage::IDataService& _store;
    storage::IStatistics& _statistics;
    IGameSettingsProvider& _settings;
    const meta::IPlayerWeaponsController& _weapons;
    const core::IDateTimeProvider& _clock;
};

} // namespace shell
