#pragma once

#include "app/game/Game.h"
#include "shell/windows/WindowsController.h"

namespace app {

/// Opens a window of the menu, whichever it is. What must be told something is told what it might be told in play.
void OpenWithSample(shell::WindowsController& windows, shell::IWindowPresenter& window);

/// All windows of the menu, one after the other.
void OpenWindows(Game& game, const std::function<void(const shell::IWindowPresenter&)>& look);

} // namespace app
