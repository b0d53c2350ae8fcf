#pragma once

#include "shell/windows/WindowsController.h"

namespace app {

/// Opens a window of the menu, whichever it is. What must be told something is told what it might be told in play.
void OpenWithSample(shell::WindowsController& windows, shell::IWindowPresenter& window);

} // namespace app
