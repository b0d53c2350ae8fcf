#include "battle/royale/RoyaleInstaller.h"

#include "battle/royale/AirplanePanel.h"
#include "battle/royale/Flow.h"
#include "battle/royale/GameInfoPanel.h"
#include "battle/royale/Landing.h"
#include "battle/royale/RoundEnd.h"
#include "battle/royale/Sky.h"
#include "core/config/IConfigReader.h"
#include "game/scenes/SceneInfo.h"
#include "meta/results/GameResult.h"

namespace battle::royale {

/// Of the match's map.
static std::unique_ptr<AirplaneSettings> ReadFlight(core::Container& match) {
    const game::EScene scene = match.Get<players::MatchInfo>().Scene;
    const std::string& map = match.Get<game::ISceneLoadingInfoDatabase>().Get(scene).SceneWithMap;
    return std::make_unique<AirplaneSettings>(
        match.Get<core::IConfigReader>().GetData<AirplaneSettings>(map, AirplaneSettings::ConfigKindFolder));
}

void RoyaleInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<WalkingCameraController>().AndSelf();
    container.Bind<AirplaneCameraController>().AndSelf();
    container.BindMade<AirplaneSettings>(&ReadFlight);
    container.Bind<Airplane>().AndSelf();
    container.Decorate<players::ISpawnPointsTeamProvider, AirplaneDropPoints>();
    container.Bind<AirplaneSpawner>();
    container.Bind<LandingAreas>();
    container.Bind<BotLandings>();
    container.Bind<Sky>();
    container.Decorate<match::ILocalPlayerTeamProvider, RoundResult>();
    container.Bind<GameOverOperations>();
    container.Rebind<meta::ISoftRewardCalculator, meta::SoftRewardCalculatorBattleRoyale>();
}

void RoyalePanelInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<TimerAnimationController>().AndSelf();
    container.Bind<GameInfoPanelPresenter>();
    container.Bind<AirplanePanelPresenter>();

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
