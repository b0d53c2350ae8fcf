#pragma once

#include "core/container/Container.h"
#include "players/registry/PlayerInfo.h"

#include <functional>

namespace shell {

/// Loads the menu or a match in place of what is there. One at a time; meanwhile nothing is updated.
class ISceneSwitchService {
public:
    virtual ~ISceneSwitchService() = default;
    /// False when another one is being loaded, or when there is no such scene: then nothing changes, and nobody is
    /// called. If the loading fails, `onWayBack` is called when the player asks to be led away.
    virtual bool Switch(const players::MatchInfo& match, std::function<void()> onLoaded,
                        std::function<void()> onWayBack) = 0;
    /// Gives up what is being loaded.
    virtual bool SwitchForced(const players::MatchInfo& match, std::function<void()> onLoaded,
                              std::function<void()> onWayBack) = 0;
};

/// Leads to exactly this match.
class IMatchStarter {
public:
    virtual ~IMatchStarter() = default;
    virtual void SwitchTo(const players::MatchInfo& match) = 0;
};

/// Adds to a match what depends on who runs it: this device, a recording or a server. Among it is who takes part. What
/// is played, the match says itself (players::MatchInfo).
class IGameplayTypeInstaller {
public:
    virtual ~IGameplayTypeInstaller() = default;
    virtual void Install(core::Container& match) = 0;
};

} // namespace shell
