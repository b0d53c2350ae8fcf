#pragma once

#include "players/registry/PlayerInfo.h"

#include <functional>

namespace match {

/// Switches to matches that a server simulates.
class INetworkStarter {
public:
    virtual ~INetworkStarter() = default;
    /// Loads a match, cancelling any match that is still loading. The match only begins when `StartMatch` is called.
    virtual void SwitchForNetwork(const players::MatchInfo& match, std::function<void()> onLoaded) = 0;
    virtual void StartMatch() = 0;
};

} // namespace match
