#pragma once

#include "core/installers/Installers.h"

namespace shell {

/// Binds the notification services. Requires the game's records, core::IDateTimeProvider, storage::StoredSettings,
/// meta::IDailyRewardController, IGameSettingsProvider, ITranslator and FileNotifications::Settings.
class NotificationsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace shell
