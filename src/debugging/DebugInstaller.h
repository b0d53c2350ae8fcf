#pragma once

#include "shell/startup/ContainerSceneContext.h"

namespace debugging {

/// Whether there are tools at all, decided anew for each scene: for who asks for them when the program starts, for
/// testers, known by their nickname, and for whom the game's data gives them.
bool IsDebugMode(bool isAsked, core::Container& container);

/// What outlives the scenes.
shell::InstallFunction InstallProjectDebugging(bool isAsked);
/// What testers see of matches with a window, and do to them.
shell::InstallFunction InstallDebugging(bool isAsked);
/// Binds the panels of the menu.
shell::InstallFunction InstallMenuDebugging(bool isAsked);

} // namespace debugging
