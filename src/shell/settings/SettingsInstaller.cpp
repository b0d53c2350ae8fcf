/*
 * Registers the classes behind the player's settings, camera choice, profile and language, and in
 * a second installer the remote configuration services, with the installer's container.
 */
#include "shell/settings/SettingsInstaller.h"

#include "core/installers/Records.h"
#include "shell/language/Translator.h"
#include "shell/settings/RemoteConfig.h"
#include "shell/settings/SettingsStores.h"

namespace shell {

void SettingsInstaller::InstallBindings() {
    Container().Bind<GameSettingsProvider>();
    Container().Bind<CameraSettingsController>();
    // LocalPlayerProfileStorage takes this record by pointer and asks it in PlayerIsTester.
    core::BindRecord<TesterSettings>(Container());
    Container().Bind<LocalPlayerProfileStorage>();
    Container().Bind<Translator>();
}

void RemoteConfigInstaller::InstallBindings() {
    Container().Bind<WebConfigService>();
    Container().Bind<RemoteConfigProvider>();
}

} // namespace shell
