#pragma once

#include "core/ids/Ids.h"
#include "core/math/Geometry.h"

#include <vector>

namespace weapons {

struct Weapon;

/// Component of every player except bots: the enemies inside three nested pyramids around the player's aim, and the one
/// that the aiming assist helps to hit. Red is the widest zone, green the narrowest.
struct AimingZones {
    core::EntityId MainTarget;
    float SensitivityMultiplier = 1; // factor for the view input
    std::vector<core::EntityId> RedZone;
    std::vector<core::EntityId> YellowZone;
    std::vector<core::EntityId> GreenZone;
    std::vector<core::EntityId> Enemies;
    bool Red = false; // whether the zone contained an enemy at the last update
    bool Yellow = false;
    core::EntityId Candidate;         // may become the main target
    int32_t UpdatesCounter = 3;       // updates until the candidate becomes the main target
    int32_t ResetCounter = 3;         // updates without a target until the main target is dropped
    bool IsAimingAssistActive = true; // depends on the player's settings and input device
    bool IsAimingAssistBlockedByAbility = false;
    core::Vector3 PreviousPosition; // the player's position in the last frame
};

class IAimingZonesController {
public:
    virtual ~IAimingZonesController() = default;
    /// Returns the full angle of the widest zone for the current weapon, in degrees; 0 without a weapon.
    virtual float GetHorizontalAimAngle(core::EntityId playerId) const = 0;
    virtual void ClearAll(core::EntityId playerId) = 0;
};

class IAimingAssistController {
public:
    virtual ~IAimingAssistController() = default;
    virtual bool IsEnabled() const = 0;
    virtual bool IsActive(core::EntityId playerId) const = 0;
    /// Returns the look input with the aiming assist applied. Must be called once per frame, even if the player gets no
    /// assist.
    virtual core::Vector2 CorrectLook(core::EntityId playerId, core::Vector2 look) const = 0;
    /// Returns how far to turn the view when the player starts or stops aiming down the sights.
    virtual core::Vector2 CorrectLookOnAim(core::EntityId playerId) const = 0;
};

/// Bends people's shots towards enemies that they would narrowly miss.
class IBulletMagnetismController {
public:
    virtual ~IBulletMagnetismController() = default;
    virtual bool CanMagnetismBeApplied(const core::Ray& aim, const Weapon& weapon, const AimingZones& zones) const = 0;
    virtual core::Ray ApplyMagnetism(const core::Ray& aim, const Weapon& weapon, const AimingZones& zones) const = 0;
};

} // namespace weapons
