#pragma once

#include "core/ids/Ids.h"
#include "core/signals/SignalHandler.h"
#include "inventory/Abilities.h"
#include "inventory/ItemIds.h"

#include <memory>

namespace players {
class IBuff;
class IPlayerBusSubscriber;
} // namespace players

namespace inventory {

enum class EAbilityState { Ready, PreActive, Active, Cooldown };
BOOST_DESCRIBE_ENUM(EAbilityState, Ready, PreActive, Active, Cooldown)

enum class EAbilityType { Active, Kinetic };
BOOST_DESCRIBE_ENUM(EAbilityType, Active, Kinetic)

/// Component: a player's active ability. Times are in seconds.
struct ActiveAbility {
    AbilityId Id;
    inventory::AbilityItem AbilityItem; // the row for the chosen level
    EAbilityState State = EAbilityState::Ready;
    float StateTimer = 0; // time left in the current state
    float CooldownTime = 0;
    int32_t ChargeToActivate = 0;
    float ActiveTime = 0;    // duration of the effect, or of the wind-up while that lasts
    bool Deactivated = true; // whether the effect of the last use has ended

    /// Whether the ability stays on until it is used again.
    bool IsInterruptable() const { return ActiveTime > 1000; }
    std::string ToText() const { return AbilityData{Id, AbilityItem.Level}.ToText(); }
};

// Each of these components holds the data for one kind of active ability, in addition to ActiveAbility. Their values
// are set at the start of each use.

struct HuntAbility {
    std::shared_ptr<players::IBuff> HuntSpeedBuff;
    std::shared_ptr<players::IBuff> VisionBuff;
};

struct ShieldAbility {
    std::shared_ptr<players::IBuff> SpeedBuff;              // null unless the shield is up
    std::shared_ptr<players::IBuff> RotationSpeedLimitBuff; // null unless the shield is up
    float ResistanceModifier = 0;
    float ExplosionResistanceModifier = 0;
    float SpeedModifier = 0;
    float RotationSpeedLimitMultiplier = 0;
    float ResistanceAngle = 0; // degrees, the full width of the shield
};

struct GrenadeAbility {}; // empty, because the consumable defines the grenade

struct DischargeAbility {
    float Power = 0; // percent of the target's health
    ItemId ExplosiveItemId;
};

struct BerserkAbility {
    float ResistanceMult = 1;
    float MovementSpeedMult = 1;
    float ReloadSpeedMult = 1;
    float LowHealthLevel = 0; // fraction of the maximum health
    float LastHealth = 0;
};

struct AbilityStateChangedSignal {
    using Subscriber = players::IPlayerBusSubscriber;

    core::EntityId OwnerId;
    inventory::AbilityId AbilityId;
    EAbilityType AbilityType = EAbilityType::Active;
    EAbilityState State = EAbilityState::Ready; // the new state
    bool Deactivation = false;                  // whether the state is Ready because the ability was deactivated
};

class IAbilityStateChangedListener {
public:
    virtual ~IAbilityStateChangedListener() = default;
    virtual void OnAbilityStateChanged(const AbilityStateChangedSignal& signal) = 0;
};

using AbilityStateChangedSignalHandler =
    core::SignalHandler<AbilityStateChangedSignal, &IAbilityStateChangedListener::OnAbilityStateChanged>;

} // namespace inventory
