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

/// Each player has its own, a new one for every change of its mode.
class IFireModeStrategy {
public:
    virtual ~IFireModeStrategy() = default;
    virtual void OnFireStart(core::EntityId playerId) = 0;
    virtual void OnFireStop(core::EntityId playerId) = 0;
    virtual void OnFireUpdate(core::EntityId playerId, bool fire, float deltaTime) = 0;
    virtual void StopFire(core::EntityId playerId) = 0;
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
