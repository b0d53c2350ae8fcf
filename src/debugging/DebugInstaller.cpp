#include "debugging/DebugInstaller.h"

#include "debugging/AimingGizmos.h"
#include "debugging/BotGizmos.h"
#include "debugging/BotPanels.h"
#include "debugging/DebugPanelsController.h"
#include "debugging/panels/BotsDebugPanel.h"
#include "debugging/panels/CheatsDebugPanel.h"
#include "debugging/panels/EnginePanels.h"
#include "debugging/panels/TutorialDebugPanel.h"
#include "debugging/panels/WorldPanels.h"
#include "players/registry/PlayerInfo.h"
#include "shell/settings/Settings.h"

namespace debugging {

bool IsDebugMode(const DebugSettings& settings, core::Container& container) {
#ifdef NDEBUG
    constexpr bool isDebugBuild = false;
#else
    constexpr bool isDebugBuild = true;
#endif
    return settings.DebugMenuState == EDebugType::EnabledAlways ||
           (settings.DebugMenuState == EDebugType::EnabledInDebugBuild && isDebugBuild) ||
           container.Get<shell::ILocalPlayerProfileStorage>().PlayerIsTester();
}

static void InstallMatchTools(core::Container& container) {
    // Drawings, in the order of their switches
    container.Bind<MindDebugGizmo>().OnMade([](MindDebugGizmo& gizmo) { gizmo.Enabled = gizmo.DrawAllPlayers = true; });
    container.Bind<AISensorsVisionDebugGizmo>();
    container.Bind<AISensorsHearingDebugGizmo>();
    container.Bind<AISensorsLootDebugGizmo>();
    container.Bind<AISensorsMemoryDebugGizmo>();
    container.Bind<SteeringDebugGizmo>();
    container.Bind<AimingDebugGizmo>();
    container.Bind<PathDebugGizmo>();
    container.Bind<GroundDebugGizmo>();
    container.Bind<AimingAssistDrawing>().AndSelf();
    container.Bind<AimingAssistDebugGizmo>();
    container.Bind<PlayerAimingDebugGizmo>();

    // Panels, in the order of the bar
    if (container.Get<players::MatchInfo>().GameplayType != game::EGameplayType::Network) { // this device rules
        container.Bind<PlayerCheatsDataSettingsProvider>().AndSelf();
        container.Bind<PlayerClientCheatsApplicator>().AndSelf();
        container.Bind<BotsDebugPanel>();
        container.Bind<BehaviorsDebugPanel>();
        container.Bind<AimingAssistDebugPanel>();
        container.Bind<CheatsDebugPanel>();
        if (container.Get<players::MatchInfo>().GameMode == game::EGameMode::Tutorial) {
            container.Bind<TutorialDebugPanel>();
        }
    }
    container.Bind<EntitiesDebugPanel>();
    container.Bind<ConsoleDebugPanel>();
    container.Bind<PlayersDebugPanel>();
    container.Bind<GizmosDebugPanel>();
    container.Bind<SoundDebugPanel>();
    container.Bind<TargetCaptureDebugPanel>();
    container.Bind<PhysDebugPanel>();
    container.Bind<GraphicsDebugPanel>();
    container.Bind<BoredomDebugPanel>();
    if (container.Get<players::MatchInfo>().GameMode == game::EGameMode::Deathmatch) {
        container.Bind<DynamicDifficultyDebugPanel>();
    }

    container.Bind<DebugPlayersController>().AndSelf();
    container.Bind<GizmoSerializer>().AndSelf();
    container.Bind<DebugPanelsController>().AndSelf().AtOnce();
}

static void InstallMenuTools(core::Container& container) {
    container.Bind<ConsoleDebugPanel>();
    container.Bind<DebugPanelsController>().AndSelf().AtOnce();
}

static shell::Installation When(const DebugSettings& settings, void (*install)(core::Container&)) {
    return [=](core::Container& container) {
        if (IsDebugMode(settings, container)) {
            install(container);
        }
    };
}

shell::Installation InstallDebugging(const DebugSettings& settings) {
    return When(settings, &InstallMatchTools);
}

shell::Installation InstallMenuDebugging(const DebugSettings& settings) {
    return When(settings, &InstallMenuTools);
}

} // namespace debugging
