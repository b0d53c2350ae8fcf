#pragma once

#include "core/installers/Installers.h"

namespace reports {

/// Binds the game's reports and their receiver. Requires a FileMetricsClient::Settings.
class ReportsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace reports
