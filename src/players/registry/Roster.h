#pragma once

#include "players/registry/PlayerInfo.h"

namespace players {

/// Creates the participants of a match that this device simulates.
class ILocalPlayerInfoFactory {
public:
    virtual ~ILocalPlayerInfoFactory() = default;
    /// Creates a bot with a random skin. An empty `aiId` allows any kind of bot.
    virtual PlayerInfo CreateBotPlayer(EPlayerTeam team, const std::string& aiId) = 0;
    virtual PlayerInfo CreateBotPlayer(EPlayerTeam team, const std::string& aiId, const std::string& skin) = 0;
    /// Creates all participants of the match; must be called only once. The local player, if there is one, comes first,
    /// followed by allies and then the others.
    virtual std::vector<PlayerInfo> CreatePlayersList() = 0;
};

} // namespace players
