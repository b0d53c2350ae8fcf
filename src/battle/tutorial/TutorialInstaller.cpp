/*
 * Sets up the container for a tutorial match. It first removes or replaces bindings that don't
 * suit the tutorial, then adds the services that a mode has to provide, and finally the tutorial's
 * own parts. The order of the step listeners matters, so a new one has to be inserted at the right
 * place.
 */
#include "battle/tutorial/TutorialInstaller.h"

#include "battle/loot/LootHighlights.h"
#include "battle/tutorial/Gates.h"
#include "battle/tutorial/Signs.h"
#include "battle/tutorial/TutorialFinish.h"
#include "battle/tutorial/TutorialHints.h"
#include "battle/tutorial/TutorialRules.h"
#include "battle/tutorial/TutorialSystem.h"
#include "battle/tutorial/Waypoints.h"
#include "core/installers/Records.h"
#include "inventory/PointsOfInterest.h"
#include "match/Timer.h"
#include "meta/quests/QuestRules.h"
#include "players/respawn/PlayerRespawner.h"
#include "players/respawn/SpawnPoints.h"

namespace battle {

void TutorialInstaller::InstallBindings() {
    core::Container& container = Container();
    // The regular bus is removed before its replacement is bound, so that the two don't exist side
    // by side.
    container.Unbind<players::PlayerSignalBus>();
    container.Bind<TutorialPlayerSignalBus>().Eager();
    // Wraps the existing item database, so code that asks for IItemsDatabase gets the tutorial's
    // version without knowing it.
    container.Decorate<inventory::IItemsDatabase, TutorialItems>().As<inventory::IItemsDatabase>();
    container.Unbind<LootHighlights>();        // signs already show the way to the weapons
    container.Unbind<meta::MatchQuestRules>(); // players can't fail here, so nothing counts towards quests

    // Bindings that every mode needs
    container.Bind<match::Timer>();
    container.Bind<match::RoundTimeController>();
    container.Bind<TutorialGameOverController>();
    container.Bind<TutorialPlayersScoreController>();
    container.Bind<players::SpawnPointsTeamProvider>();
    container.Bind<inventory::PointsOfInterestProvider>();
    container.Bind<inventory::SniperPointsOfInterestProvider>();
    container.Bind<players::SpawnPointsLootProvider>();
    container.Bind<players::PlayerRespawner>().AndSelf(); // required, but never used: the dead don't respawn

    // TutorialArrowsSystem takes this record in its constructor and builds the signs from it.
    core::BindRecord<TutorialSigns>(container);
    container.Bind<TutorialInventoryItemGiveHandler>();
    container.Bind<TutorialAmmunitionFiller>();

    // Listeners, in the order in which they are notified of new steps
    container.Bind<TutorialAnalytics>().AndSelf();
    container.Bind<TutorialRules>();
    container.Bind<TutorialBuffApplicator>();
    container.Bind<TutorialBarrierSpawner>();
    container.Bind<TutorialArrowPanelPresenter>().AndSelf();
    container.Bind<TutorialWaypointSystem>().AndSelf();
    container.Bind<TutorialArrowsSystem>();
    container.Bind<TutorialLootController>();
    container.Bind<TutorialFinish>();
    // Also sets the tutorial going: it calls Start on the tutorial system when it subscribes.
    container.Bind<TutorialHudHintsPanelPresenter>();

    // Bound under its own class too, because TutorialFinish opens the window by that type.
    container.Bind<TutorialFinishPresenter>().AndSelf();
    container.Bind<TutorialSystem>();
    container.Bind<TutorialSignalHandler>().Eager();
}

} // namespace battle
