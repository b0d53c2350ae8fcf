/*
 * Fills containers with the bindings of the project-wide services. Four installers without state
 * of their own share the work. Whole features such as audio, connection and adverts have their own
 * installers, which core::RawInstaller::Install runs on the same container, so their bindings end
 * up beside those made here. Single services and settings records are bound directly.
 */
#include "shell/installers/ProjectInstaller.h"

#include "bots/BotsInstaller.h"
#include "core/installers/Records.h"
#include "core/mediation/InitializeMediator.h"
#include "physics/binding/DebugDrawEngine.h"
#include "physics/binding/PhysViewSync.h"
#include "reports/device/ReportsInstaller.h"
#include "shell/adverts/AdvertsInstaller.h"
#include "shell/audio/AudioInstaller.h"
#include "shell/connection/ConnectionInstaller.h"
#include "shell/resources/ResourcesInstallers.h"
#include "shell/scenes/GameModeSettingsStorage.h"
#include "shell/scenes/GameModeSwitcher.h"
#include "shell/scenes/LoadScreenHints.h"
#include "shell/scenes/LoadScreenPresenter.h"
#include "shell/scenes/SceneSwitchService.h"
#include "shell/settings/SettingsInstaller.h"
#include "shell/startup/ExpansionFiles.h"
#include "shell/startup/GameRestartService.h"
#include "storage/StatisticsManager.h"

namespace shell {

void SharedDataInstaller::InstallBindings() {
    core::RawInstaller::Install<AudioInstaller>(Container());
    core::RawInstaller::Install<bots::RawBotsDataInstaller>(Container());
}

void GameSettingsInstaller::InstallBindings() {
    core::BindRecord<physics::PhysViewSync::Settings>(Container());
    Container().Bind<physics::DebugDrawEngine>();
}

void ProjectInstaller::InstallBindings() {
    core::Container& container = Container();
    // Of the classes bound directly in this method, only these two are marked Eager. A new service
    // that needs the same treatment must be marked too, since the mark belongs to the single
    // binding and not to the container.
    container.Bind<core::InitializeMediator>().Eager();
    container.Bind<core::RoutineProjectManager>().Eager();

    core::RawInstaller::Install<ResourcesInstaller>(container);
    core::RawInstaller::Install<SettingsInstaller>(container);
    container.Bind<storage::StatisticsManager>();
    container.Bind<ObbDownloadController>();
    core::RawInstaller::Install<RemoteConfigInstaller>(container);
    core::RawInstaller::Install<ConnectionInstaller>(container);
    core::RawInstaller::Install<AdvertsInstaller>(container);
    core::RawInstaller::Install<reports::ReportsInstaller>(container);
    container.Bind<match::SharedGameLogic>();
    container.Bind<game::GameModeInfoDatabase>();
    container.Bind<GameModeSettingsStorage>().AndSelf();
    container.Bind<GameModeSwitcher>();
    container.Bind<SceneSwitchService>();
}

void ScreensInstaller::InstallBindings() {
    // A settings record goes through core::BindRecord, as PhysViewSync::Settings does above, while
    // classes go through Bind.
    core::BindRecord<LoadScreenHintsBindingConfig>(Container());
    Container().Bind<LoadScreenHintSelector>();
    Container().Bind<LoadScreenHintsController>();
    Container().Bind<LoadScreenPresenter>();
    Container().Bind<GameRestartService>();
}

} // namespace shell
