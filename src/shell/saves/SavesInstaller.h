#pragma once

#include "core/installers/Installers.h"

namespace shell {

/// Binds the saved games in the project. Needs a screen that asks (IRestoreProgressScreenPresenter).
class SavesInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace shell
