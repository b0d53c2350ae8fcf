#pragma once

#include "core/installers/Installers.h"
#include "shell/windows/CanvasProvider.h"
#include "shell/windows/WindowsController.h"

namespace shell {

/// Binds a scene's canvas and the navigation between its windows. Each window needs a binding of its own:
/// `Container().Bind<SkinsPresenter>().AndSelf()`.
class WindowsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override {
        Container().Bind<CanvasProvider>().AndSelf();
        Container().Bind<WindowsController>().AndSelf();
    }
};

} // namespace shell
