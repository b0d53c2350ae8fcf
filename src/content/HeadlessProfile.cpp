#include "content/HeadlessProfile.h"

#include "core/installers/Records.h"
#include "core/mediation/Lifecycle.h"
#include "inventory/InventoryInstallers.h"
#include "inventory/SharedDataInstaller.h"
#include "inventory/loot/DeathLoot.h"
#include "match/ABTestConfig.h"
#include "match/GameSettings.h"
#include "match/MatchRules.h"
#include "meta/MetaInstaller.h"
#include "meta/quests/QuestGivers.h"
#include "meta/quests/QuestInstallers.h"
#include "meta/quests/QuestRewardHint.h"
#include "reports/AnalyticsController.h"
#include "storage/StatisticsManager.h"

namespace content {

namespace {

struct NullAnalytics final : core::Implements<reports::IAnalyticsProvider> {
    void SendEvent(const std::string&, const reports::AnalyticsParameters&) override {}
};

} // namespace

HeadlessProfile::HeadlessProfile(core::IConfigReader& records, storage::MemoryDataService* store, core::UtcTime now) {
    _project.BindInstance(records);
    _project.BindInstance(_clock);
    _project.Bind<NullAnalytics>();
    if (store) {
        _project.BindInstance(*store);
    } else {
        _project.Bind<storage::MemoryDataService>();
    }
    _project.Bind<reports::AnalyticsController>();
    _project.Bind<storage::StatisticsManager>();
    _project.Bind<core::ServerDateTimeProvider>();
    core::RawInstaller::Install<inventory::RawSharedDataInstaller>(_project);
    core::RawInstaller::Install<inventory::RawItemsDatabaseInstaller>(_project);
    _project.Bind<inventory::LootBoxKeysChancesDatabase>();
    core::BindRecord<match::GameSettings>(_project);
    core::BindField<&match::GameSettings::_gameModesConfig>(_project);
    _project.Bind<match::ABTestConfig>();
    core::BindRecord<match::TutorialSettings>(_project);
    core::RawInstaller::Install<meta::MetaInstaller>(_project);
    // Uses the default values. This record is written by hand, so it is missing if the folder contains only generated
    // records.
    _project.Bind<meta::QuestRewardHintConfig>();
    core::RawInstaller::Install<meta::QuestMainMenuInstaller>(_menu);
    Get<core::IDateTimeProvider>().SetServerDate(now);
    Get<meta::QuestActivator>(); // loads the stored quests before anything counts towards them
    Get<core::IInitializablePriority>().Initialize();
    _menu.Build();
}

} // namespace content
