#pragma once

#include "core/ids/Ids.h"
#include "inventory/ItemIds.h"

namespace players {
class IPlayerBusSubscriber;
}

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
};

class IConsumableController {
public:
    virtual ~IConsumableController() = default;
    virtual void UseConsumable(core::EntityId playerId) = 0;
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
