#pragma once

#include "players/registry/PlayerInfo.h"

namespace players {

/// Says who plays in a match that this device runs itself.
class ILocalPlayerInfoFactory {
public:
    virtual ~ILocalPlayerInfoFactory() = default;
    /// One more bot of that kind, or of any for an empty one, in a skin that is drawn for it.
    virtual PlayerInfo CreateBotPlayer(EPlayerTeam team, const std::string& aiId) = 0;
    virtual PlayerInfo CreateBotPlayer(EPlayerTeam team, const std::string& aiId, const std::string& skin) = 0;
    /// Called once for a match. The person at the device comes first, then its allies, then the others.
    virtual std::vector<PlayerInfo> CreatePlayersList() = 0;
};

} // namespace players
