#pragma once

#include "core/installers/Installers.h"

namespace shell {

/// Binds the notification services. Needs, among others, the daily reward, the translator and
/// FileNotifications::Settings.
class NotificationsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace shell
