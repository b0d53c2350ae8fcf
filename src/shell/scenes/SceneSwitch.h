#pragma once

#include "core/container/Container.h"
#include "players/registry/PlayerInfo.h"

#include <functional>

namespace shell {

/// Replaces the current scene with the menu or a match. Only one switch can run at a time, and no game objects are
/// updated during a switch.
class ISceneSwitchService {
public:
    virtual ~ISceneSwitchService() = default;
    /// Returns false if another switch is running or the scene doesn't exist. In that case, nothing changes and neither
    /// callback is called. If loading fails, `onGoBack` is called when the player chooses to leave.
    virtual bool Switch(const players::MatchInfo& match, std::function<void()> onLoaded,
                        std::function<void()> onGoBack) = 0;
    /// Like Switch, but cancels a running switch first.
    virtual bool SwitchForced(const players::MatchInfo& match, std::function<void()> onLoaded,
                              std::function<void()> onGoBack) = 0;
};

/// Starts a match with exactly these settings. If its scene is game::AnyMap, a random map is chosen.
class IMatchStarter {
public:
    virtual ~IMatchStarter() = default;
    virtual void SwitchTo(const players::MatchInfo& match) = 0;
};

/// Adds the services that depend on the source of a match: local simulation, a recording or a server. They include the
/// list of players. The mode and map are defined by players::MatchInfo.
class IGameplayTypeInstaller {
public:
    virtual ~IGameplayTypeInstaller() = default;
    virtual void Install(core::Container& match) = 0;
};

} // namespace shell
