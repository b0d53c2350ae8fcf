#pragma once

#include "shell/startup/ContainerSceneContext.h"

namespace debugging {

/// Whether debug tools are available. Decided again for each scene: `isAsked` (a program option), a tester's nickname
/// or the game's data can enable them.
bool IsDebugMode(bool isAsked, core::Container& container);

/// Installs the tools that live as long as the program.
shell::InstallFunction InstallProjectDebugging(bool isAsked);
/// Returns a function that installs the debug panels and gizmos for matches with a window, if IsDebugMode allows it.
shell::InstallFunction InstallDebugging(bool isAsked);
/// Returns a function that installs the debug panels for the menu, if IsDebugMode allows it.
shell::InstallFunction InstallMenuDebugging(bool isAsked);

} // namespace debugging
