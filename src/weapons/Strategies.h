#pragma once

#include "core/ids/Ids.h"
#include "inventory/ItemIds.h"
#include "inventory/ItemKinds.h"

// Weapon-specific behaviour of the hands. Strategies are stateless and shared by all players; anything that varies per
// player is stored in the player's components.

namespace weapons {

enum class EArmsState;
struct ArmsContext;

/// The behaviour of the arms in the Attack state.
class IAttackStrategy {
public:
    virtual ~IAttackStrategy() = default;
    /// Whether the attack continues without further requests, like a burst.
    virtual bool ShootingNeedToComplete(const ArmsContext& context) const = 0;
    virtual void FirstAttack(ArmsContext& context) = 0;
    virtual void Stop(ArmsContext& context) = 0;
    /// Attacks again after the pause that follows an attack. Returns false if that is no longer possible.
    virtual bool NextAttack(ArmsContext& context) = 0;
};

/// The behaviour of the arms in the Reloading state.
class IReloadingStateStrategy {
public:
    virtual ~IReloadingStateStrategy() = default;
    virtual void Enter(ArmsContext& context) = 0;
    virtual void Exit(ArmsContext&) {}
    /// Returns the next state.
    virtual EArmsState Update(ArmsContext& context, float deltaTime) = 0;
};

/// The phases of reloading shell by shell.
enum class EReloadingState { Begin, Insert, Stop };
BOOST_DESCRIBE_ENUM(EReloadingState, Begin, Insert, Stop)

/// How the spread of shots is calculated.
enum class EWeaponAccuracyType { Normal, Aiming };
BOOST_DESCRIBE_ENUM(EWeaponAccuracyType, Normal, Aiming)

/// The current spread of a player's shots.
struct WeaponAccuracy {
    float Accuracy = 0;     // the resulting spread, in degrees
    float Recoil = 0;       // degrees, accumulated by shooting
    float BaseAccuracy = 0; // spread in degrees without recoil; depends on movement
    float RecoilTime = 0;   // seconds since the last attack; stops when the recoil starts to fade
};

class IShootingStrategyDatabase {
public:
    virtual ~IShootingStrategyDatabase() = default;
    virtual IAttackStrategy& Get(const inventory::ItemInstanceId& weaponId, core::EntityId playerId) = 0;
};

class IReloadingStateStrategyDatabase {
public:
    virtual ~IReloadingStateStrategyDatabase() = default;
    virtual IReloadingStateStrategy& Get(inventory::EWeaponType weaponType) = 0;
};

} // namespace weapons
