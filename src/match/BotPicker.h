#pragma once

#include "players/registry/PlayerInfo.h"

namespace match {

/// Says what kind of bot somebody is who joins, and arms it.
class IBotPicker {
public:
    virtual ~IBotPicker() = default;
    virtual void Draw(players::PlayerInfo& bot) = 0;
};

} // namespace match
