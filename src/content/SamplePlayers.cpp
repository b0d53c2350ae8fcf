#include "content/SamplePlayers.h"

#include "content/HeadlessProfile.h"
#include "core/random/RandomProvider.h"
#include "meta/quests/QuestGivers.h"
#include "meta/rewards/AllItemsGranter.h"

namespace content {

using meta::ECurrencyType;

namespace {

/// Replaces the game's settings, so that players who load a sample keep the settings of their device.
struct NoSettings final : core::Implements<shell::IGameSettingsProvider> {
    shell::GameSettingsData& Data() override { return data; }
    void Save() override {}

    shell::GameSettingsData data;
};

struct Sample : HeadlessProfile {
    explicit Sample(core::IConfigReader& records) : HeadlessProfile(records) {
        _project.Bind<NoSettings>();
        _project.Bind<shell::PlayerDataSynchronizer>();
        Get<meta::QuestActivator>().OnServerTimeReady();
    }

    void Rise(int32_t level) {
        auto& levels = Get<meta::IPlayerLevelController>();
        while (levels.Level() < level) {
            levels.AddExp(levels.Model().Exp - levels.Exp());
        }
    }

    /// Completes the tutorial, the quests for new players, and one of today's quests.
    void OutgrowRookies() {
        auto& quests = Get<meta::QuestEntityController>();
        quests.RemoveQuestEntities(meta::EQuestGiverKind::Rookie);
        quests.SetRookieQuestsCompleted(true);
        const meta::QuestEntity& first = *quests.All().at(0);
        quests.All().at(0)->IncrementProgress(first.QuestModel.Goal);
        quests.DailyQuestsDateReset = core::LatestDate; // so that these quests are never replaced by those of a new day
        Get<meta::QuestDataStorage>().SaveProgress(false);
        Get<meta::Stored<meta::PlayerTutorialData>>().Set({.IsCompleted = true});
    }

    /// Counts this many rounds as played, and half of them as won. Also marks today's reward as taken, whatever the
    /// date.
    void Play(int32_t rounds) {
        Get<meta::Stored<meta::PlayerDailyRewardData>>().Set(
            {.RewardIsTaken = true, .Week = 1, .Day = 4, .Date = core::DateText(core::LatestDate)});
        SetPlayerRounds(Get<storage::IStatistics>(), rounds);
        SetPlayerWins(Get<storage::IStatistics>(), rounds / 2);
    }

    void OwnEverything() {
        const auto goods = _project.Create<meta::AllItemsGranter>();
        goods->GiveWeapons();
        goods->GiveAttachments();
        goods->GiveCharacterSkins();
        auto& inventory = Get<meta::IInventory>();
        inventory.Add(ECurrencyType::Cores, 1'000'000);
        for (const ECurrencyType key : {ECurrencyType::BronzeKey, ECurrencyType::SilverKey, ECurrencyType::GoldKey}) {
            inventory.Add(key, 1000);
        }
        for (const std::string& weapon : Get<meta::IPlayerWeaponsController>().Data().Weapons) {
            Finish(Get<meta::IWeaponUpgradesController>(), meta::ItemId(weapon));
        }
        for (const meta::AbilityId& ability : Get<meta::UnlockedAbilitiesProvider>().GetAbilities()) {
            Finish(Get<meta::IAbilityUpgradesController>(), ability);
        }
    }
    template <class Id>
    static void Finish(meta::IUpgrades<Id>& upgrades, const Id& id) {
        while (upgrades.CanUpgrade(id)) {
            upgrades.TryUpgradeForFreeCheat(id);
        }
    }

    shell::PlayerData Take() {
        shell::PlayerData data = Get<shell::PlayerDataSynchronizer>().GetPlayerData();
        data.DateTime.clear();
        data.SeenTime.reset();
        data.Profile.reset();
        data.GameSettings.reset();
        data.GameModeSettings.reset();
        return data;
    }
};

} // namespace

std::map<std::string, shell::PlayerData> SamplePlayers(core::IConfigReader& records) {
    core::SeedProcess(1);
    std::map<std::string, shell::PlayerData> players;
    players["New"] = Sample(records).Take();

    Sample advanced(records);
    advanced.Rise(20);
    advanced.OutgrowRookies();
    advanced.Play(60);
    players["Level 20"] = advanced.Take();

    Sample complete(records);
    complete.Rise(meta::IPlayerLevelController::LevelLimit);
    complete.OutgrowRookies();
    complete.Play(2000);
    complete.OwnEverything();
    players["Everything"] = complete.Take();
    return players;
}

} // namespace content
