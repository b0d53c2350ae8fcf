#pragma once

#include "core/ids/Ids.h"
#include "platform/drawing/Color.h"

namespace shell {

/// What the players of a match wear.
class IPlayerColors {
public:
    virtual ~IPlayerColors() = default;
    /// The colour of who wears it, and of the name: the team's, or one of its own where everybody plays alone.
    virtual platform::Color GetPlayerColor(core::EntityId player) const = 0;
};

} // namespace shell
