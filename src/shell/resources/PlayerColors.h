#pragma once

#include "core/ids/Ids.h"
#include "platform/drawing/Color.h"

namespace shell {

/// The colours of the players in a match.
class IPlayerColors {
public:
    virtual ~IPlayerColors() = default;
    /// Returns the colour of the player's outfit and name. It is the team's colour, or the player's own in free-for-all
    /// matches.
    virtual platform::Color GetPlayerColor(core::EntityId player) const = 0;
};

} // namespace shell
