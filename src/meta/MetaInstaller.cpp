/*
 * Fills two containers: MetaInstaller binds what lasts for the whole program, and
 * BattleRewardsInstaller what belongs to one match. Config records and stored player data are
 * bound beside the classes that work with them, which receive them through their constructors. The
 * choice between the two soft reward calculators is made while binding, from the mode of the
 * match.
 */
#include "meta/MetaInstaller.h"

#include "core/installers/Records.h"
#include "inventory/DeathInsurance.h"
#include "meta/DateTimers.h"
#include "meta/FirstStart.h"
#include "meta/Hints.h"
#include "meta/loadout/MatchLoadout.h"
#include "meta/quests/QuestInstallers.h"
#include "meta/results/BattleFinish.h"
#include "meta/results/UsedConsumables.h"
#include "meta/rewards/ClockTamperGuard.h"
#include "meta/rewards/LootBoxes.h"
#include "meta/statistics/Counters.h"
#include "meta/trade/Adverts.h"
#include "meta/trade/InventoryController.h"
#include "meta/weapons/PlayerWeaponsController.h"
#include "meta/weapons/Upgrades.h"

namespace meta {

void MetaInstaller::InstallBindings() {
    core::Container& container = Container();
    core::BindRecord<ProductsDatabaseAsset>(container);
    container.Bind<TradeItemDatabase>();
    container.Bind<ProductDatabase>();
    // Each stored record is saved under the StoreKey of its type, so two types with the same key
    // would overwrite each other's data.
    BindStored<InventoryData>(container);
    container.Bind<InventoryController>();
    container.Bind<reports::ProgressReports>();
    container.Bind<SpendsAnalytics>();
    container.Bind<OutcomeFiller>();
    container.Bind<CurrencyPurchaser>();
    container.Bind<AdvertisePurchaser>();
    container.Bind<StoreController>();

    BindStored<LoadoutSettingsData>(container);
    container.Bind<LoadoutSettingsStorage>();
    BindStored<PlayerWeaponsData>(container);
    container.Bind<PlayerWeaponsController>();
    container.Bind<LoadoutWeaponAttachmentStorage>();
    BindStored<PlayerWeaponUpgradesData>(container);
    container.Bind<WeaponUpgradesController>();
    BindStored<PlayerAbilityUpgradesData>(container);
    container.Bind<AbilityUpgradesController>();
    container.Bind<LoadoutSettingsConsistencyChecker>().Eager();

    core::BindRecord<LevelModelsDatabaseAsset>(container);
    // Its constructor throws if a level from 1 to LevelLimit is missing or a level has an Exp
    // below 1, so a faulty config record stops the creation of the database.
    container.Bind<LevelModelDatabase>();
    container.Bind<LevelRewardsProvider>();
    // Two classes write to this record: FirstStart sets the starting level, and
    // PlayerLevelController repairs the data and counts EXP in it.
    BindStored<PlayerLevelData>(container);
    container.Bind<PlayerLevelController>();
    // It works by subscribing to OnLevelUp in its constructor, so levels reached before it exists
    // aren't reported.
    container.Bind<PlayerLevelControllerAnalytics>().Eager();
    container.Bind<UnlockedAbilitiesProvider>();
    core::BindRecord<LockedContentConfig>(container);
    container.Bind<UnlockedContentController>();
    container.Bind<NewContent>().Eager();
    BindStored<SeenTimeData>(container);
    container.Bind<ClockTamperGuard>().AndSelf();
    BindStored<PremiumAccountPlayerData>(container);
    container.Bind<PremiumAccountController>();

    container.Bind<RarityHelper>();
    container.Bind<RewardController>();
    core::BindRecord<LootBoxesDatabaseAsset>(container);
    container.Bind<LootBoxModelDatabase>();
    BindStored<PlayerLootBoxProgressData>(container);
    container.Bind<LootBoxRewardCalculator>();
    container.Bind<FakeAccumulativeRewardController>();
    container.Bind<LootBoxController>();
    container.Bind<LootBoxAnalyticsController>().Eager();
    core::BindRecord<DailyRewardDatabaseAsset>(container);
    BindStored<PlayerDailyRewardData>(container);
    container.Bind<DailyRewardController>();

    // A builder is bound instead of a timer, because a timer holds a single date and callback.
    // Each user can create its own.
    container.Bind<TimerBuilder>();
    BindStored<PlayerTutorialData>(container);
    BindStored<PlayerTooltipsData>(container);
    BindStored<PlayerNewContentData>(container);

    core::BindRecord<SourceExperienceDatabaseAsset>(container);
    BindStored<UnpaidEarnings>(container);
    // DeathInsuranceController keeps a reference to this record and uses pointers to its entries,
    // so the record has to outlive it.
    core::BindRecord<inventory::DeathInsuranceAuraConfig>(container);
    core::BindRecord<RankModelsDatabaseAsset>(container);
    container.Bind<FirstStart>();
    core::RawInstaller::Install<QuestInstaller>(container);
}

bool IsEarning(core::Container& match) {
    // Only replays are excluded, so a newly added gameplay type earns rewards unless it is named
    // here too.
    return match.Get<players::MatchInfo>().GameplayType != game::EGameplayType::Replay;
}

// This doesn't check IsEarning: installed for a replay, it would bind the counters and rewards
// there as well.
void BattleRewardsInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<PlayerDeadStatisticsCounter>();
    container.Bind<PlayerShotsStatisticsCounter>();
    container.Bind<AbilityStatisticsCounter>();
    container.Bind<BattleStatistics>();
    container.Bind<reports::GameAnalyticHelper>();
    container.Bind<MatchEarnings>().AndSelf();
    container.Bind<ExperienceController>();
    container.Bind<GameOverExperienceGiver>();
    // The mode is read during installation, so MatchInfo must already be available from the
    // container. Exactly one calculator is bound per match.
    if (container.Get<players::MatchInfo>().GameMode == game::EGameMode::BattleRoyale) {
        container.Bind<SoftRewardCalculatorBattleRoyale>();
    } else {
        container.Bind<SoftRewardCalculator>();
    }
    container.Bind<EarningsSaver>();
    container.Bind<GameResultBuilder>();
    container.Bind<BattleFinishDataBuilder>();
    container.Bind<ConsumableGameEndHandler>();
}

} // namespace meta
