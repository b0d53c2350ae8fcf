#pragma once

#include "core/ids/Ids.h"
#include "core/math/Vectors.h"

namespace weapons {

/// Component: the aim assist of a player.
struct AimingZones {
    bool IsAimingAssistActive = true; // until the player switches it off
};

class IAimingAssistController {
public:
    virtual ~IAimingAssistController() = default;
    virtual bool IsActive(core::EntityId playerId) const = 0;
    virtual core::Vector2 CorrectLook(core::EntityId playerId, core::Vector2 look) const = 0;
};

} // namespace weapons
