#pragma once

#include "core/ids/Ids.h"
#include "core/math/Geometry.h"

namespace weapons {

struct Weapon;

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

/// Draws the bullets of people towards the enemies beside whom they aim.
class IBulletMagnetismController {
public:
    virtual ~IBulletMagnetismController() = default;
    virtual bool CanMagnetismBeApplied(const core::Ray& aim, const Weapon& weapon, const AimingZones& zones) const = 0;
    virtual core::Ray ApplyMagnetism(const core::Ray& aim, const Weapon& weapon, const AimingZones& zones) const = 0;
};

} // namespace weapons
