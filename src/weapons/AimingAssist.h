#pragma once

#include "core/ids/Ids.h"
#include "core/math/Geometry.h"

#include <vector>

namespace weapons {

struct Weapon;

/// Component of every player but bots: the enemies that it sees in three pyramids round its aim, each narrower than the
/// one before, and the one of them that it is helped to hit.
struct AimingZones {
    core::EntityId MainTarget;
    float SensitivityMultiplier = 1; // of the look
    std::vector<core::EntityId> RedZone;
    std::vector<core::EntityId> YellowZone;
    std::vector<core::EntityId> GreenZone;
    std::vector<core::EntityId> Enemies;
    bool Red = false; // somebody was there at the last look
    bool Yellow = false;
    core::EntityId Candidate;         // to be the main target
    int32_t UpdatesCounter = 3;       // until it is
    int32_t ResetCounter = 3;         // until the main target is dropped
    bool IsAimingAssistActive = true; // until the player switches it off
    bool IsAimingAssistBlockedByAbility = false;
    core::Vector3 PreviousPosition; // at the last correction
};

class IAimingZonesController {
public:
    virtual ~IAimingZonesController() = default;
    /// The angle of the widest zone with the weapon in hand, in degrees from side to side; 0 without a weapon.
    virtual float GetHorizontalAimAngle(core::EntityId playerId) const = 0;
    virtual void ClearAll(core::EntityId playerId) = 0;
};

class IAimingAssistController {
public:
    virtual ~IAimingAssistController() = default;
    virtual bool IsEnabled() const = 0;
    virtual bool IsActive(core::EntityId playerId) const = 0;
    /// The look input as it helps to aim.
    virtual core::Vector2 CorrectLook(core::EntityId playerId, core::Vector2 look) const = 0;
    /// How far to turn when the player raises or lowers the sights.
    virtual core::Vector2 CorrectLookOnAim(core::EntityId playerId) const = 0;
};

/// Draws the bullets of people towards the enemies beside whom they aim.
class IBulletMagnetismController {
public:
    virtual ~IBulletMagnetismController() = default;
    virtual bool CanMagnetismBeApplied(const core::Ray& aim, const Weapon& weapon, const AimingZones& zones) const = 0;
    virtual core::Ray ApplyMagnetism(const core::Ray& aim, const Weapon& weapon, const AimingZones& zones) const = 0;
};

} // namespace weapons
