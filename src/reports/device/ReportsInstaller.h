#pragma once

#include "core/installers/Installers.h"

namespace reports {

/// What the game reports about itself, and where that goes. Needs the FileMetricsClient::Settings.
class ReportsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace reports
