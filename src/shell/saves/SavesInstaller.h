#pragma once

#include "core/installers/Installers.h"

namespace shell {

/// Binds the services for saved games. Needs an IRestoreProgressScreenPresenter.
class SavesInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace shell
