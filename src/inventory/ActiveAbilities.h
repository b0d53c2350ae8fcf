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

/// Component: the active ability that a player chose. Times are in seconds.
struct ActiveAbility {
    AbilityId Id;
    inventory::AbilityItem AbilityItem; // its row at the chosen level
    EAbilityState State = EAbilityState::Ready;
    float StateTimer = 0; // left of the present state
    float CooldownTime = 0;
    int32_t ChargeToActivate = 0;
    float ActiveTime = 0;    // the length of the present activity, or of the next
    bool Deactivated = true; // the effect of the last use has ended

    /// Whether the ability stays on until it is used again.
    bool IsInterruptable() const { return ActiveTime > 1000; }
    std::string ToText() const { return AbilityData{Id, AbilityItem.Level}.ToText(); }
};

// Components: what one kind of active ability keeps for its player, beside ActiveAbility. The numbers are those of
// its last use.

struct HuntAbility {
    std::shared_ptr<players::IBuff> HuntSpeedBuff;
    std::shared_ptr<players::IBuff> VisionBuff;
};

struct ShieldAbility {
    std::shared_ptr<players::IBuff> SpeedBuff;              // while it is up
    std::shared_ptr<players::IBuff> RotationSpeedLimitBuff; // while it is up
    float ResistanceModifier = 0;
    float ExplosionResistanceModifier = 0;
    float SpeedModifier = 0;
    float RotationSpeedLimitMultiplier = 0;
    float ResistanceAngle = 0; // degrees, the whole width of the shield
};

struct GrenadeAbility {}; // what is thrown, the consumable knows

struct DischargeAbility {
    float Power = 0; // percent of the health of whom it hits
    ItemId ExplosiveItemId;
};

struct BerserkAbility {
    float ResistanceMult = 1;
    float MovementSpeedMult = 1;
    float ReloadSpeedMult = 1;
    float LowHealthLevel = 0; // a fraction of the maximum
    float LastHealth = 0;
};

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
