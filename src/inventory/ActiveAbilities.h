#pragma once

#include "core/ids/Ids.h"
#include "core/signals/SignalHandler.h"
#include "inventory/Abilities.h"

namespace players {
class IPlayerBusSubscriber;
}

namespace inventory {

enum class EAbilityState { Ready, PreActive, Active, Cooldown };
BOOST_DESCRIBE_ENUM(EAbilityState, Ready, PreActive, Active, Cooldown)

enum class EAbilityType { Active, Kinetic };
BOOST_DESCRIBE_ENUM(EAbilityType, Active, Kinetic)

/// Component: the active ability that a player chose.
struct ActiveAbility {
    AbilityId Id;
};

/// Component: marks those whose active ability throws grenades.
struct GrenadeAbility;

struct AbilityStateChangedSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId OwnerId;
    inventory::AbilityId AbilityId;
    EAbilityType AbilityType = EAbilityType::Active;
    EAbilityState State = EAbilityState::Ready; // just entered
    bool Deactivation = false;                  // it is ready because it was switched off
};

class IAbilityStateChangedListener {
public:
    virtual ~IAbilityStateChangedListener() = default;
    virtual void OnAbilityStateChanged(const AbilityStateChangedSignal& signal) = 0;
};

using AbilityStateChangedSignalHandler =
    core::SignalHandler<AbilityStateChangedSignal, &IAbilityStateChangedListener::OnAbilityStateChanged>;

} // namespace inventory
