/*
 * Registers the notification services: the record and the builder that plan notifications, the
 * file-backed device service, the store of scheduled ids, the observer that asks for a rebuild and
 * the builder that schedules.
 */
#include "shell/notifications/NotificationsInstaller.h"

#include "core/installers/Records.h"
#include "shell/notifications/Notifications.h"

namespace shell {

void NotificationsInstaller::InstallBindings() {
    core::Container& container = Container();
    core::BindRecord<NotificationConfig>(container);
    container.Bind<NotificationDataBuilder>();
    container.Bind<FileNotifications>().AndSelf();
    container.Bind<PlannedNotificationsStorage>();
    container.Bind<NotificationEventObserver>().AndSelf().Eager();
    container.Bind<NotificationBuilder>().AndSelf();
}

} // namespace shell
