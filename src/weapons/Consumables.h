#pragma once

#include "core/ids/Ids.h"
#include "inventory/ItemIds.h"

#include <algorithm>

namespace players {
class IPlayerBusSubscriber;
struct Character;
struct Player;
} // namespace players

namespace weapons {

enum class EConsumableState { Cooldown, Ready, PreAction, Action, PostAction, Use, Canceled };
BOOST_DESCRIBE_ENUM(EConsumableState, Cooldown, Ready, PreAction, Action, PostAction, Use, Canceled)

/// Component: the kind of consumable that a player brought into the match.
struct Consumable {
    core::EntityId OwnerId;
    inventory::ItemId ConsumableId; // null if the player brought none
    EConsumableState UseState = EConsumableState::Cooldown;
    float CooldownTimer = 0;      // seconds left in the current UseState
    int32_t Quantity = 0;         // left in this match
    int32_t CurrentUsesCount = 0; // left in this life
    int32_t UsedCount = 0;
    int32_t MaxUsesCount = 0; // per life

    bool IsReady() const { return UseState == EConsumableState::Ready; }
    bool IsAvailable() const { return CurrentUsesCount > 0; }
    bool CanUse() const { return IsReady() && IsAvailable(); }

    void ReduceQuantity(int32_t amount) {
        Quantity = std::max(Quantity - amount, 0);
        CurrentUsesCount = std::max(CurrentUsesCount - amount, 0);
        UsedCount += amount;
    }
    /// Restores the uses for a new life.
    void ResetCurrentUses() { CurrentUsesCount = std::min(MaxUsesCount, Quantity); }
    /// Copies everything except UsedCount.
    void CopyTo(Consumable& other) const {
        const int32_t usedCount = other.UsedCount;
        other = *this;
        other.UsedCount = usedCount;
    }
};

/// Whether the consumable would have an effect. A battery only helps players whose armour isn't full.
bool IsUseful(const Consumable& consumable, const players::Character& user);

class IConsumableController {
public:
    virtual ~IConsumableController() = default;
    /// Starts using the player's consumable, or cancels its use.
    virtual void UseConsumable(core::EntityId playerId) = 0;
    /// Whether the player's hands are ready for UseConsumable.
    virtual bool AreHandsReady(core::EntityId playerId) const = 0;
    /// Applies the server's report of whether the player is using the consumable.
    virtual void UseConsumable_Network(core::EntityId playerId, bool isInUse) = 0;

    bool InfiniteUseCheat = false; // removes the limit on uses
};

/// Gives new players the consumable from their loadout.
class IConsumableLoadoutApplicator {
public:
    virtual ~IConsumableLoadoutApplicator() = default;
    virtual void Select(const players::Player& player) = 0;
};

/// The effect of using one kind of consumable.
class IConsumableStrategy {
public:
    virtual ~IConsumableStrategy() = default;
    virtual const inventory::ItemId& ConsumableId() const = 0;
    /// Whether starting the action uses up the consumable, even if the action is then cancelled.
    virtual bool IsSpentByAction() const = 0;

    virtual void OnPreAction(core::EntityId playerId) = 0;
    virtual void OnAction(core::EntityId playerId) = 0;
    virtual void OnPostAction(core::EntityId playerId) = 0;
    virtual void OnCancel(core::EntityId playerId) = 0;
};

/// Plays the sound and the animation for using a battery. Null on hosts that display nothing.
class IBatteryConsumableStrategyHelper {
public:
    virtual ~IBatteryConsumableStrategyHelper() = default;
    virtual void OnPreAction(core::EntityId playerId) = 0;
    virtual void OnAction(core::EntityId playerId) = 0;
    virtual void OnPostAction(core::EntityId playerId) = 0;
    virtual void OnCancel(core::EntityId playerId) = 0;
};

struct ConsumableStateChangedSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId OwnerId;
    inventory::ItemId ConsumableId;
    int32_t CurrentUsesCount = 0;
    EConsumableState ConsumableState = EConsumableState::Cooldown;
};

class IConsumableStateChangeListener {
public:
    virtual ~IConsumableStateChangeListener() = default;
    virtual void OnConsumableStateChange(const ConsumableStateChangedSignal& signal) = 0;
};

} // namespace weapons
