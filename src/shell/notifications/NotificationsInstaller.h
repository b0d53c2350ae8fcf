#pragma once

#include "core/installers/Installers.h"

namespace shell {

/// Binds notifications in the project, with what the player owns. Needs FileNotifications::Settings.
class NotificationsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace shell
