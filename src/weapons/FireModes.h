#pragma once

#include "core/ids/Ids.h"

#include <memory>

namespace players {
class IPlayerBusSubscriber;
}

// Manual and automatic fire modes.

namespace weapons {

enum class EWeaponFireMode { Auto, Manual };
BOOST_DESCRIBE_ENUM(EWeaponFireMode, Auto, Manual)

/// The behaviour of a fire mode. Each player has a separate instance, which is replaced whenever the mode changes.
class IFireModeStrategy {
public:
    virtual ~IFireModeStrategy() = default;
    /// Called every frame; `fire` says whether the button is held.
    virtual void OnFireUpdate(core::EntityId playerId, bool fire, float deltaTime) = 0;
    /// Called when the button is released, the aim leaves the enemy, the mode changes, the player dies or the match
    /// ends.
    virtual void StopFire(core::EntityId) {}
    /// Called when an enemy within the weapon's range is under the crosshair.
    virtual void OnTarget(core::EntityId) {}
};

struct FireModeModel {
    EWeaponFireMode FireMode = EWeaponFireMode::Manual;
    std::unique_ptr<IFireModeStrategy> FireModeStrategy;
    bool FireCommand = false; // the button is held in this frame
    bool FireCommandPrev = false;
};

class IFireModeController {
public:
    virtual ~IFireModeController() = default;
    /// Reports that the player holds the fire button in this frame.
    virtual void FirePress(core::EntityId playerId) = 0;
    /// Whether the weapon in hand supports automatic fire. Other weapons are fired manually even in automatic mode.
    virtual bool IsAutoFireModeSupported(core::EntityId playerId) const = 0;
    virtual void SetFireMode(core::EntityId playerId, EWeaponFireMode fireMode) = 0;
    virtual EWeaponFireMode GetFireMode(core::EntityId playerId) const = 0;
};

struct FireModeChangedSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId PlayerId;
    EWeaponFireMode Previous = EWeaponFireMode::Manual;
    EWeaponFireMode Current = EWeaponFireMode::Manual;
};

class IFireModeChangedListener {
public:
    virtual ~IFireModeChangedListener() = default;
    virtual void OnFireModeChanged(const FireModeChangedSignal& signal) = 0;
};

} // namespace weapons
