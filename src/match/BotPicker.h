#pragma once

#include "players/registry/PlayerInfo.h"

namespace match {

/// Chooses the type of a new bot and equips it.
class IBotPicker {
public:
    virtual ~IBotPicker() = default;
    virtual void Pick(players::PlayerInfo& bot) = 0;
};

} // namespace match
