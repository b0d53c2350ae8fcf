#pragma once

#include "app/game/Game.h"
#include "shell/windows/WindowsController.h"

namespace app {

/// Opens any window of the menu. Windows that show data get realistic samples.
void OpenWithSample(shell::WindowsController& windows, shell::IWindowPresenter& window);

/// Opens all windows of the menu, one after another, and calls `look` for each.
void OpenWindows(Game& game, const std::function<void(const shell::IWindowPresenter&)>& look);

} // namespace app
