/*
 * Chooses what a battle royale match consists of, depending on whether it is simulated or
 * replicated. The clock panel and its warnings exist in both, while the airplane, its cameras and
 * the client's flight states are bound only for simulated matches.
 */
#include "battle/royale/RoyaleInstaller.h"

#include "battle/royale/AirplanePanel.h"
#include "battle/royale/DeathAreas.h"
#include "battle/royale/Flow.h"
#include "battle/royale/GameInfoPanel.h"
#include "core/installers/Records.h"

namespace battle::royale {

void RoyaleInstaller::InstallBindings() {
    core::Container& container = Container();
    // Replicated matches don't include the flight, so players simply appear gliding.
    if (!players::IsSimulated(container)) {
        return;
    }
    // The flight states that RoyalePanelInstaller binds take these cameras and the airplane, so
    // both installers have to make the same IsSimulated test.
    container.Bind<WalkingCameraController>().AndSelf();
    container.Bind<AirplaneCameraController>().AndSelf();
    container.Bind<Airplane>().AndSelf();
    core::BindRecord<DeathAreaDatabaseAssets>(container);
    container.Bind<DeathAreaDatabase>().AndSelf();
}

void RoyalePanelInstaller::InstallBindings() {
    core::Container& container = Container();
    auto warnings = container.Bind<TimerAnimationController>();
    warnings.AndSelf();
    container.Bind<GameInfoPanelPresenter>();
    if (!players::IsSimulated(container)) { // replicated matches don't include the flight
        // Otherwise AirportState starts the warnings when it exits. That state isn't bound here,
        // so they start as soon as the controller is constructed.
        warnings.OnConstructed(&BeginWarnings);
        return;
    }
    container.Bind<AirplanePanelPresenter>();

    // GameplayFsm receives its states as a list of IGameplayState, so a new state also needs a
    // binding here.
    container.Bind<LoadingState>();
    container.Bind<AirportState>();
    container.Bind<AirplaneState>();
    container.Bind<AirdropState>();
    container.Bind<GameplayState>();
    container.Bind<GameOverState>();
    container.Bind<GameplayFsm>().AndSelf();
    container.Rebind<match::IClientGameStartState, RoundStartState>();
    container.Rebind<match::IClientGameProcessState, RoundState>();
}

} // namespace battle::royale
