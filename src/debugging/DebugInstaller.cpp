/*
 * Binds the debug tools into a container at three levels: for the program, for a match and for the
 * menu. The public Install functions return functions that run later with a container; those for
 * the match and the menu go through When and bind nothing if IsDebugMode says no. The one for the
 * program also binds some records without that test. InstallMatchTools looks them up, so they must
 * be reachable from the match's container.
 */
#include "debugging/DebugInstaller.h"

#include "battle/effects/EffectLimits.h"
#include "core/installers/Records.h"
#include "core/mediation/UpdateTimes.h"
#include "debugging/AimingGizmos.h"
#include "debugging/BotGizmos.h"
#include "debugging/DebugPanelsController.h"
#include "debugging/DebugTarget.h"
#include "debugging/GizmoSerializer.h"
#include "debugging/HitBoxGizmo.h"
#include "debugging/NextLoadout.h"
#include "debugging/RandomDrawLog.h"
#include "debugging/ScreenshotKeys.h"
#include "debugging/cheats/DebugCommandSender.h"
#include "debugging/panels/CheatsDebugPanel.h"
#include "debugging/panels/Panels.h"
#include "physics/queries/PhysApiProfilingDecorator.h"
#include "players/registry/PlayerInfo.h"
#include "reports/AnalyticsController.h"
#include "reports/Metrics.h"
#include "shell/settings/SettingsStores.h"

namespace debugging {

// The tester settings are read before any condition, so they must be bound even if `isAsked` is
// true. The profile storage is only fetched if the other conditions fail. For example,
// EnabledInDebugBuild in a build that isn't a debug build leaves the decision to the profile,
// unless `isAsked` is set.
bool IsDebugMode(bool isAsked, core::Container& container) {
    using enum shell::EDebugType;
    const shell::EDebugType given = container.Get<shell::TesterSettings>().DebugMenuState;
    return isAsked || given == EnabledAlways || (given == EnabledInDebugBuild && reports::IsDebugBuild()) ||
           container.Get<shell::ILocalPlayerProfileStorage>().PlayerIsTester();
}

/// Effect limits as changed by testers. They last until the game ends or restarts.
struct TunedEffectLimits : battle::EffectLimitSettings {};
// The last list is empty because all fields come from the base class. A field added to
// TunedEffectLimits itself must be listed there to be described.
BOOST_DESCRIBE_STRUCT(TunedEffectLimits, (battle::EffectLimitSettings), ())

static void InstallMatchTools(core::Container& container) {
    // Returns a reference to the record that InstallProjectDebugging binds, not a new object, so
    // limits changed in one match still hold in the next.
    container.BindFactory<battle::EffectLimitSettings>(
        [](core::Container& c) -> battle::EffectLimitSettings& { return c.Get<TunedEffectLimits>(); });
    container.Decorate<physics::IPhysAPI, physics::PhysApiProfilingDecorator>().AndSelf();
    container.Bind<core::UpdateTimes>();
    // A picked loadout counts for one match. The exchange runs while the lambda is created, so the
    // pick is moved into the capture and the shared NextLoadout is reset during installation,
    // before any builder exists. Without a primary weapon, nothing is decorated and the record
    // stays as it is.
    if (auto* loadout = container.Find<NextLoadout>(); loadout && !loadout->PrimaryWeapon.IsNull()) {
        container.Decorate<inventory::IPlayerLoadoutInfoBuilder, PickedLoadoutInfoBuilder>().OnConstructed(
            [picked = std::exchange(*loadout, {})](PickedLoadoutInfoBuilder& builder) { builder.picked = picked; });
    }

    // Gizmos, in the order in which the panel lists them
    if (players::IsSimulated(container)) { // in a replicated match, bots have no AI on this device
        container.Bind<AiDebugGizmo>().OnConstructed(
            [](AiDebugGizmo& gizmo) { gizmo.Enabled = gizmo.DrawAllPlayers = true; });
        container.Bind<AISensorsVisionDebugGizmo>();
        container.Bind<AISensorsHearingDebugGizmo>();
        container.Bind<AISensorsLootDebugGizmo>();
        container.Bind<AISensorsMemoryDebugGizmo>();
        container.Bind<SteeringDebugGizmo>();
        container.Bind<AimingDebugGizmo>();
        container.Bind<PathDebugGizmo>();
        container.Bind<GroundDebugGizmo>();
    }
    container.Bind<AimingAssistDrawing>().AndSelf();
    container.Bind<AimingAssistDebugGizmo>();
    container.Bind<PlayerAimingDebugGizmo>().AndSelf();
    container.Bind<ThrowDebugGizmo>();
    container.Bind<HitBoxGizmo>().AndSelf();

    // Panels, in their order on the bar
    const game::EGameplayType type = container.Get<players::MatchInfo>().GameplayType;
    // Separates network matches from all others, not from local ones alone. A local match gets the
    // bot panels and the cheats applicator; a replay also gets the bot, maps and replay panels,
    // but not the applicator.
    const bool isOnline = type == game::EGameplayType::Network;
    container.Bind<PlayerCheatsDataSettingsProvider>().AndSelf();
    if (type == game::EGameplayType::Local) { // replays already contain the effects of cheats
        container.Bind<PlayerClientCheatsApplicator>().AndSelf();
    }
    if (isOnline) {
        container.Bind<DebugCommandSender>();
        AddNetworkPanels(container);
    } else {
        AddBotPanels(container);
    }
    container.Bind<CheatsDebugPanel>();
    AddWeaponPanels(container);
    AddModePanels(container);
    AddEquipmentPanels(container);
    if (!isOnline) {
        AddMapsPanel(container);
        AddReplayPanel(container);
    }
    AddWorldPanels(container);
    AddCharacterPanels(container);
    AddAimingPanels(container);
    AddConsolePanel(container);
    AddSoundPanel(container);
    AddEnginePanels(container);
    AddProgramPanels(container);
    AddPoolPanel(container);
    AddReplaySpeedPanel(container);
    AddReportPanels(container);

    container.Bind<ScreenshotKeys>();
    container.Bind<RandomDrawLog>();
    container.Bind<DebugPlayersController>().AndSelf();
    container.Bind<DebugTarget>();
    container.Bind<GizmoSerializer>().AndSelf();
    container.Bind<DebugPanelsController>().AndSelf().Eager();
}

// Shares several panels with InstallMatchTools, such as maps, console and sound, but binds no
// gizmos. A panel wanted in both places has to be added to both functions.
static void InstallMenuTools(core::Container& container) {
    container.Bind<PlayerCheatsDataSettingsProvider>().AndSelf();
    AddMapsPanel(container);
    AddReplayPanel(container);
    AddProgressPanels(container);
    AddProfilePanel(container);
    AddServicePanels(container);
    AddNetworkGamePanel(container);
    AddConsolePanel(container);
    AddSoundPanel(container);
    AddProgramPanels(container);
    AddReportPanels(container);
    container.Bind<ScreenshotKeys>();
    container.Bind<DebugPanelsController>().AndSelf().Eager();
}

/// Binds the analytics controller that remembers which events were sent.
static void InstallProjectTools(core::Container& container) {
    if (!reports::IsDebugBuild()) { // debug builds bind it anyway
        container.Bind<reports::DebugAnalyticsController>().AndSelf();
    }
}

// The test runs when the returned function is called, not when it is made, so each installation
// decides afresh. Both arguments are captured by value, because the function outlives this call.
static shell::InstallFunction When(bool isAsked, void (*install)(core::Container&)) {
    return [=](core::Container& container) {
        if (IsDebugMode(isAsked, container)) {
            install(container);
        }
    };
}

shell::InstallFunction InstallProjectDebugging(bool isAsked) {
    return [=](core::Container& container) {
        // The next loadout is bound even without debug tools, because the player may enter the testers' nickname later.
        container.Bind<NextLoadout>();
        // Bound without the test for the same reason: a later match may pass it, and
        // InstallMatchTools then needs this record.
        core::BindRecord<TunedEffectLimits>(container);
        container.Bind<RandomDrawLogSettings>();
        // The returned function is called at once, so this test happens only during this
        // installation. A nickname entered later enables the match and menu tools, but doesn't
        // bring these in.
        When(isAsked, &InstallProjectTools)(container);
    };
}

shell::InstallFunction InstallDebugging(bool isAsked) {
    return When(isAsked, &InstallMatchTools);
}

shell::InstallFunction InstallMenuDebugging(bool isAsked) {
    return When(isAsked, &InstallMenuTools);
}

} // namespace debugging
