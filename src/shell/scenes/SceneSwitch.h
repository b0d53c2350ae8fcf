#pragma once

#include "core/container/Container.h"
#include "core/modes/GameModes.h"

#include <functional>

namespace shell {

/// Loads the menu or a match in place of what is there. One at a time; meanwhile nothing is updated.
class ISceneSwitchService {
public:
    virtual ~ISceneSwitchService() = default;
    /// False when another one is being loaded, or when there is no such scene: then nothing changes, and nobody is
    /// called. If the loading fails, `onWayBack` is called when the player asks to be led away.
    virtual bool SwitchForLocal(core::EScene scene, core::EGameMode gameMode, std::function<void()> onLoaded,
                                std::function<void()> onWayBack) = 0;
    /// Gives up what is being loaded.
    virtual bool SwitchForLocalForced(core::EScene scene, core::EGameMode gameMode, std::function<void()> onLoaded,
                                      std::function<void()> onWayBack) = 0;
};

/// Adds to a match what depends on who runs it: this device, a recording or a server. Among it is who takes part.
class IGameplayTypeInstaller {
public:
    virtual ~IGameplayTypeInstaller() = default;
    virtual void Install(core::Container& match, core::EGameplayType type, core::EGameMode gameMode) = 0;
};

} // namespace shell
