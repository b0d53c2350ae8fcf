/*
 * Registers the settings records and the services built on them in the container. The services get
 * each other through their constructors: ServerAvailabilityProvider, for example, takes
 * ServerTimeoutsConfig and the web client, so both must stay bound for the connection checks to
 * work.
 */
#include "shell/connection/ConnectionInstaller.h"

#include "core/installers/Records.h"
#include "core/time/Uptime.h"
#include "reports/device/PrivacyConsent.h"
#include "shell/connection/ServerAvailability.h"
#include "shell/startup/AppVersion.h"
#include "shell/startup/ServerTime.h"

namespace shell {

void ConnectionInstaller::InstallBindings() {
    core::Container& container = Container();
    core::BindRecord<ServerTimeoutsConfig>(container);
    core::BindRecord<SocialSettings>(container);
    container.Bind<WebClient>();
    container.Bind<reports::PrivacyConsent>().AndSelf();
    container.Bind<ServerAvailabilityProvider>();
    container.Bind<AppVersionDownloader>();
    container.Bind<AppVersionCheck>();
    container.Bind<ServerTimeRequester>();
    container.Bind<core::MachineUptime>();
    container.Bind<core::ServerDateTimeProvider>();
}

} // namespace shell
