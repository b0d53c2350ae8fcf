#include "debugging/DebugInstaller.h"

#include "debugging/BotGizmos.h"
#include "debugging/BotPanels.h"
#include "debugging/DebugScreen.h"
#include "players/registry/PlayerInfo.h"

namespace debugging {

void RawDebugInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<DebugPlayersController>();
    container.Bind<MindDebugGizmo>().OnMade([](MindDebugGizmo& gizmo) { gizmo.Enabled = gizmo.DrawAllPlayers = true; });
    container.Bind<AISensorsVisionDebugGizmo>();
    container.Bind<AISensorsHearingDebugGizmo>();
    container.Bind<AISensorsLootDebugGizmo>();
    container.Bind<AISensorsMemoryDebugGizmo>();
    container.Bind<SteeringDebugGizmo>();
    container.Bind<AimingDebugGizmo>();
    container.Bind<PathDebugGizmo>();
    container.Bind<GroundDebugGizmo>();
    container.Bind<BoredomDebugPanel>();
    if (container.Get<players::MatchInfo>().GameMode == core::EGameMode::Deathmatch) {
        container.Bind<DynamicDifficultyDebugPanel>();
    }
    container.Bind<DebugScreen>();
}

} // namespace debugging
