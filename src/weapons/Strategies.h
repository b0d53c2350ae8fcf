#pragma once

#include "core/ids/Ids.h"
#include "inventory/ItemIds.h"
#include "inventory/ItemKinds.h"

// How weapons differ in the hand. Strategies have no memory of their own: all players share them, and what varies per
// player stands in its components.

namespace weapons {

enum class EArmsState;
struct ArmsContext;

/// What the arms do in the Attack state.
class IAttackStrategy {
public:
    virtual ~IAttackStrategy() = default;
    /// Whether the attack goes on without being asked, as a burst does.
    virtual bool ShootingNeedToComplete(const ArmsContext& context) const = 0;
    virtual void FirstAttack(ArmsContext& context) = 0;
    virtual void Stop(ArmsContext& context) = 0;
    /// Attacks again, once the pause after the last attack is over. False when there is nothing to attack with any
    /// more.
    virtual bool NextAttack(ArmsContext& context) = 0;
};

/// What the arms do in the Reloading state.
class IReloadingStateStrategy {
public:
    virtual ~IReloadingStateStrategy() = default;
    virtual void Enter(ArmsContext& context) = 0;
    virtual void Exit(ArmsContext&) {}
    /// The state to be in next.
    virtual EArmsState Update(ArmsContext& context, float deltaTime) = 0;
};

/// The phase of a reload shell by shell.
enum class EReloadingState { Begin, Insert, Stop };
BOOST_DESCRIBE_ENUM(EReloadingState, Begin, Insert, Stop)

/// The rule by which shots stray.
enum class EWeaponAccuracyType { Normal, Aiming };
BOOST_DESCRIBE_ENUM(EWeaponAccuracyType, Normal, Aiming)

/// How far the shots of a player stray at present.
struct WeaponAccuracy {
    float Accuracy = 0;     // degrees
    float Recoil = 0;       // degrees, gathered by shooting
    float BaseAccuracy = 0; // degrees, by movement
    float RecoilTime = 0;   // seconds since the last attack, up to those for which the recoil holds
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
