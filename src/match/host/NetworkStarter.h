#pragma once

#include "players/registry/PlayerInfo.h"

#include <functional>

namespace match {

/// Leads to matches that a server plays.
class INetworkStarter {
public:
    virtual ~INetworkStarter() = default;
    /// Gives up what is being loaded. The match begins when it is started.
    virtual void SwitchForNetwork(const players::MatchInfo& match, std::function<void()> onLoaded) = 0;
    virtual void StartMatch() = 0;
};

} // namespace match
