#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// Binds the quest panel and the quest window.
class QuestsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
