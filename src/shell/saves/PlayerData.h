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

// All that a player has reached, as one whole.

namespace shell {

struct LimitedOfferData {
    meta::ProductId Id;
    std::string ExpiredDate;
};
BOOST_DESCRIBE_STRUCT(LimitedOfferData, (), (Id, ExpiredDate))

/// What was offered to this player for a time. Nothing offers so now, and what is stored goes along.
struct PlayerLimitedOffersData {
    static constexpr const char* StoreKey = "LimitedOffersModel";

    std::vector<LimitedOfferData> Offers;
};
BOOST_DESCRIBE_STRUCT(PlayerLimitedOffersData, (), (Offers))

struct PlayerInventoryData {
    core::Dictionary<meta::TradeItemId, int32_t> Dictionary;
};
BOOST_DESCRIBE_STRUCT(PlayerInventoryData, (), (Dictionary))

/// What is absent was not there when it was made, or not known to the version that made it.
struct PlayerData {
    /// The folder of the players that tests, pictures and testers begin with.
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
    std::optional<meta::SeenTimeData> SeenTime; // by the clock that all these dates are of
    std::optional<int32_t> Wins;
    std::optional<int32_t> Rounds;

    /// "Ada [12]. 340": who it is, the level and its experience.
    std::string GetDescription() const;
    std::string ToText() const;
};
BOOST_DESCRIBE_STRUCT(PlayerData, (),
                      (DateTime, Levels, Quests, Weapons, WeaponUpgrades, AbilityUpgrades, LootBoxProgress, DailyReward,
                       LooBoxAccProgress, Tutorial, Tooltips, NewContent, Profile, LoadoutSettings, GameModeSettings,
                       LimitedOffers, GameSettings, Inventory, Premium, SeenTime, Wins, Rounds))

/// Takes what is kept on this device, and puts it back.
class PlayerDataSynchronizer final {
public:
    PlayerDataSynchronizer(storage::IDataService& store, storage::IStatistics& statistics,
                           IGameSettingsProvider& settings, const meta::IPlayerWeaponsController& weapons,
                           const core::IDateTimeProvider& clock)
        : _store(store), _statistics(statistics), _settings(settings), _weapons(weapons), _clock(clock) {}

    /// Collects also what was never changed and so isn't stored yet: nothing of another player's may stay in its place.
    PlayerData GetPlayerData();
    /// What is absent stays as it is. All is saved at once, and nothing after it: the game must start anew.
    void Set(const PlayerData& data);

private:
    storage::IDataService& _store;
    storage::IStatistics& _statistics;
    IGameSettingsProvider& _settings;
    const meta::IPlayerWeaponsController& _weapons;
    const core::IDateTimeProvider& _clock;
};

} // namespace shell
