#pragma once

#include "shell/startup/ContainerSceneContext.h"

namespace debugging {

enum class EDebugType { Disabled, EnabledInDebugBuild, EnabledAlways };

struct DebugSettings {
    EDebugType DebugMenuState = EDebugType::Disabled;
};

/// Whether there are tools at all, decided anew for each scene. Testers, known by their nickname, always have them.
bool IsDebugMode(const DebugSettings& settings, core::Container& container);

/// What outlives the scenes.
shell::Installation InstallProjectDebugging(const DebugSettings& settings);
/// What testers see of matches with a window, and do to them.
shell::Installation InstallDebugging(const DebugSettings& settings);
/// The same for the menu.
shell::Installation InstallMenuDebugging(const DebugSettings& settings);

} // namespace debugging
