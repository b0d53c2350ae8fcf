#pragma once

#include "app/game/Game.h"
#include "shell/windows/WindowsController.h"

namespace app {

/// Opens any window of the menu. Windows that show data get realistic samples.
void OpenWithSample(shell::WindowsController& windows, shell::IWindowPresenter& window);

/// Opens each window of the menu in turn, except those that are already open, and calls `look` for it.
void OpenWindows(Game& game, const std::function<void(const shell::IWindowPresenter&)>& look);

} // namespace app
