#pragma once

#include "core/ids/Ids.h"

#include <memory>

namespace players {
class IPlayerBusSubscriber;
}

// What holding the fire button does.

namespace weapons {

enum class EWeaponFireMode { Auto, Manual };
BOOST_DESCRIBE_ENUM(EWeaponFireMode, Auto, Manual)

/// What a player's fire mode does. Each player has its own, a new one for every change of its mode.
class IFireModeStrategy {
public:
    virtual ~IFireModeStrategy() = default;
    /// Called every frame; `fire` says whether the button is held.
    virtual void OnFireUpdate(core::EntityId playerId, bool fire, float deltaTime) = 0;
    /// The button was released, the aim has left the enemy, the player is dead, or the game over.
    virtual void StopFire(core::EntityId) {}
    /// An enemy whom the weapon can reach is under the aim.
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
    /// The button is held in this frame.
    virtual void FirePress(core::EntityId playerId) = 0;
    /// Whether the weapon in hand can fire by itself. In that mode the others are fired by hand.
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
