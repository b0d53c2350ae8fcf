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

/// Component: the one kind of consumable that a player brought into the match.
struct Consumable {
    core::EntityId OwnerId;
    inventory::ItemId ConsumableId; // null when it brought none
    EConsumableState UseState = EConsumableState::Cooldown;
    float CooldownTimer = 0;      // seconds left of the present phase
    int32_t Quantity = 0;         // left in this match
    int32_t CurrentUsesCount = 0; // left in this life
    int32_t UsedCount = 0;
    int32_t MaxUsesCount = 0; // in one life

    bool IsReady() const { return UseState == EConsumableState::Ready; }
    bool IsAvailable() const { return CurrentUsesCount > 0; }
    bool CanUse() const { return IsReady() && IsAvailable(); }

    void ReduceQuantity(int32_t amount) {
        Quantity = std::max(Quantity - amount, 0);
        CurrentUsesCount = std::max(CurrentUsesCount - amount, 0);
        UsedCount += amount;
    }
    /// Gives back the uses for a new life.
    void ResetCurrentUses() { CurrentUsesCount = std::min(MaxUsesCount, Quantity); }
    /// Copies all but the other's own count of what was used.
    void CopyTo(Consumable& other) const {
        const int32_t usedCount = other.UsedCount;
        other = *this;
        other.UsedCount = usedCount;
    }
};

/// Whether using it would help: nobody charges an armour that is whole, or none.
bool IsOfUse(const Consumable& consumable, const players::Character& user);

class IConsumableController {
public:
    virtual ~IConsumableController() = default;
    /// Begins to use what the player brought, or breaks that off.
    virtual void UseConsumable(core::EntityId playerId) = 0;
    /// Whether the player's hands are at it, as the server tells.
    virtual void UseConsumable_Network(core::EntityId playerId, bool isInUse) = 0;

    bool InfiniteUseCheat = false; // uses are not limited
};

/// Gives a new player the consumable of its loadout.
class IConsumableLoadoutApplicator {
public:
    virtual ~IConsumableLoadoutApplicator() = default;
    virtual void Select(const players::Player& player) = 0;
};

/// What using one kind of consumable does.
class IConsumableStrategy {
public:
    virtual ~IConsumableStrategy() = default;
    virtual const inventory::ItemId& ConsumableId() const = 0;
    /// Whether the consumable is gone once the action has begun, even if the rest is broken off.
    virtual bool IsSpentByAction() const = 0;

    virtual void OnPreAction(core::EntityId playerId) = 0;
    virtual void OnAction(core::EntityId playerId) = 0;
    virtual void OnPostAction(core::EntityId playerId) = 0;
    virtual void OnCancel(core::EntityId playerId) = 0;
};

/// Lets a charging battery be seen and heard. Absent where nothing is shown.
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
