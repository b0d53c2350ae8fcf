/*
 * Registers the quest classes in three scopes: the whole program, the menu and a match. The quests
 * and their storage are shared by the whole program, while QuestTracker and the rules that feed it
 * are bound separately for the menu and for a match.
 */
#include "meta/quests/QuestInstallers.h"

#include "core/installers/Records.h"
#include "meta/quests/QuestGivers.h"
#include "meta/quests/QuestRewardHint.h"
#include "meta/quests/QuestRules.h"

namespace meta {

void QuestInstaller::InstallBindings() {
    core::Container& container = Container();
    core::BindRecord<DailyQuestSettings>(container);
    core::BindRecord<QuestsDatabaseAsset>(container);
    container.Bind<QuestsDatabase>().AndSelf();
    container.Bind<QuestEntityController>();
    BindStored<PlayerQuestsData>(container);
    container.Bind<QuestAnalyticsSender>();
    container.Bind<QuestDataStorage>();
    container.Bind<RookieQuestGiver>();
    container.Bind<DailyQuestGiver>().AndSelf();
    // Eager, because its constructor loads the stored quests and gives the first rookie quest.
    container.Bind<QuestActivator>().AndSelf().Eager();
    container.Bind<DailyQuestResetService>();
    container.Bind<QuestTurnInService>();
    core::BindRecord<QuestRewardHintConfig>(container);
    container.Bind<QuestRewardAvailabilityProvider>();
}

void QuestMainMenuInstaller::InstallBindings() {
    Container().Bind<QuestTracker>().AndSelf();
    // The rules work through subscriptions made in their constructors, so they must be created
    // even if nothing asks for them.
    Container().Bind<CurrencyQuestRule>().Eager();
    Container().Bind<MenuQuestRules>().Eager();
    Container().Bind<QuestRenewal>();
    // A separate instance from the program-wide one, but both use the same counter, because it is
    // kept in the data store.
    Container().Bind<QuestRewardAvailabilityProvider>().Eager().OnConstructed([](auto& hint) { hint.EnterMenu(); });
}

void QuestGameInstaller::InstallBindings() {
    Container().Bind<CurrencyQuestRule>().Eager();
    Container().Bind<MatchQuestRules>().Eager();
    // Bound last, so that the rules count the end of the match before the tracker resets single-match progress.
    Container().Bind<QuestTracker>().AndSelf();
}

} // namespace meta
