#pragma once

#include "core/installers/Installers.h"
#include "shell/windows/CanvasProvider.h"
#include "shell/windows/WindowsController.h"

namespace shell {

/// A scene's canvas and its navigation. The scene's windows are bound beside them, each by a line:
/// `Container().Bind<SkinsPresenter>().AndSelf()`.
class WindowsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override {
        Container().Bind<CanvasProvider>().AndSelf();
        Container().Bind<WindowsController>().AndSelf();
    }
};

} // namespace shell
