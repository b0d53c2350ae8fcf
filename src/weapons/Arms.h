#pragma once

#include "core/fsm/Fsm.h"
#include "inventory/ItemIds.h"

namespace inventory {
struct PlayerInventory;
}
namespace players {
struct AnimatorViewsCollection;
struct Body;
struct Character;
} // namespace players

// The actions of a player's hands.

namespace weapons {

struct Weapon;

enum class EArmsState {
    None,
    EmptyHands,
    Sheathing,
    Unsheathing,
    Fists,
    Armed,
    Attack,
    OutOfAmmo,
    Reloading,
    Throwing,
    Ability,
    UseConsumable
};
BOOST_DESCRIBE_ENUM(EArmsState, None, EmptyHands, Sheathing, Unsheathing, Fists, Armed, Attack, OutOfAmmo, Reloading,
                    Throwing, Ability, UseConsumable)

/// Actions that can be requested from a player's hands.
enum class EArmsCommand {
    None,
    Reload,
    QuickAttack,
    Attack,
    Sheath, // switch to the chosen weapon
    Aim,
    Ability,
    UseConsumable,
    Throw
};
BOOST_DESCRIBE_ENUM(EArmsCommand, None, Reload, QuickAttack, Attack, Sheath, Aim, Ability, UseConsumable, Throw)

/// Whether the player must put away the weapon before this action.
constexpr bool NeedsFreeHands(EArmsCommand command) {
    using enum EArmsCommand;
    return command == Sheath || command == Throw || command == Ability || command == UseConsumable;
}

/// Whether the arms are displayed in third or first person.
enum class EArmsType { Tps, Fps };
BOOST_DESCRIBE_ENUM(EArmsType, Tps, Fps)

/// Component: the state of a player's hands, with links to the player's other components.
struct ArmsContext {
    EArmsState PreviousState = EArmsState::None;
    EArmsState CurrentState = EArmsState::None;
    bool IsEnable = false;
    bool NeedToReset = false;
    float Pause = 0; // seconds left in a timed state
    // Pending request, cleared after one update unless it waits for free hands.
    EArmsCommand Command = EArmsCommand::None;
    bool IsQuickAttacking = false; // whether the current attack is a quick melee attack
    EArmsType Type = EArmsType::Tps;
    core::EntityId PlayerId;
    std::shared_ptr<players::Body> Body;
    std::shared_ptr<players::Character> Character;
    std::shared_ptr<weapons::Weapon> Weapon;
    std::shared_ptr<inventory::PlayerInventory> Inventory;
    std::shared_ptr<players::AnimatorViewsCollection> Animators;

    bool IsActive() const { return IsEnable; }
    /// Whether the hands are using an ability or consumable, or are about to. They draw the chosen weapon afterwards.
    bool IsUsing() const;

    /// Requests an action; don't set Command for this. The request replaces the previous one unless that has a higher
    /// priority. While an ability or consumable is in use, only a request for another one is accepted. Returns whether
    /// the request was accepted.
    bool Request(EArmsCommand command);
};

using IArmsContextDatabase = core::IEntityIdDatabase<ArmsContext>;
using IArmsState = core::IFsmState<EArmsState, ArmsContext>;
using IArmsFsm = core::IFsm<EArmsState, IArmsState, ArmsContext>;

struct ArmsSettings {
    float Sheating = 0; // seconds to holster a weapon, and to draw one
    // Factor for the time to holster a weapon if it is empty or the player has been hit recently.
    float BoostedSheatingMultiplier = 0.5f;
    float SheatingHitCooldown = 2;            // for this many seconds after being hit, players holster in a hurry
    float PauseBeforeInspecting = 15;         // idle seconds until players inspect their weapon
    bool CheckReloadingWhenGiveWeapon = true; // don't give weapons to players who are reloading
};
BOOST_DESCRIBE_STRUCT(ArmsSettings, (),
                      (Sheating, BoostedSheatingMultiplier, SheatingHitCooldown, PauseBeforeInspecting,
                       CheckReloadingWhenGiveWeapon))

/// Requests actions from a player's hands. Requests that can't be carried out now are dropped, except for a weapon
/// chosen while an ability or consumable is in use.
class IPlayerArmsHelper {
public:
    virtual ~IPlayerArmsHelper() = default;
    /// An uninterrupted burst continues even if the player stops firing.
    virtual void Attack(core::EntityId playerId, bool uninterruptedBurst) = 0;
    /// Prepares the player for an attack that has already begun on their own device. There, it had this number and may
    /// have interrupted a reload, so it does the same here.
    virtual void PrepareReportedAttack(core::EntityId playerId, int32_t number) = 0;
    /// Starts a melee attack with whatever the player holds.
    virtual void QuickAttack(core::EntityId playerId) = 0;
    /// Whether QuickAttack has an effect, because the player's hands aren't busy.
    virtual bool CanQuickAttack(core::EntityId playerId) const = 0;
    virtual bool IsAttackState(core::EntityId playerId) const = 0;
    virtual bool IsReloadingState(core::EntityId playerId) const = 0;
    virtual bool TryToSelectNextWeapon(core::EntityId playerId) = 0;
    /// Selects the weapon in an inventory slot. Until it is drawn, another selection can replace it.
    virtual bool TryToSelectWeapon(core::EntityId playerId, int32_t index) = 0;
    virtual bool TryToSelectWeapon(core::EntityId playerId, const inventory::ItemInstanceId& weaponId) = 0;
    /// Whether the player is switching weapons, or will do so after using an ability or consumable.
    virtual bool IsWeaponSelectionState(core::EntityId playerId) const = 0;
    virtual bool IsOutOfAmmoState(core::EntityId playerId) const = 0;
    /// Makes the player's hands let go of a weapon that has been removed from the inventory. Returns false if it isn't
    /// in hand, or if the request wasn't accepted.
    virtual bool TryToThrowWeapon(core::EntityId playerId, const inventory::ItemInstanceId& weaponId) = 0;
    virtual void ChangeAiming(core::EntityId playerId) = 0;
    /// Starts or stops aiming down the sights. Does nothing if there is nothing to change, or if the weapon has no
    /// sights.
    virtual void SetAiming(core::EntityId playerId, bool isAiming) = 0;
    virtual void StartReload(core::EntityId playerId) = 0;
};

/// Starts and stops aiming down the sights at once, and notifies listeners. Players' own requests go through
/// IPlayerArmsHelper instead.
class IAimingHelper {
public:
    virtual ~IAimingHelper() = default;
    virtual bool IsAiming(core::EntityId playerId) const = 0;
    /// Starts or stops aiming. Does nothing if the weapon has no sights.
    virtual void ChangeAiming(core::EntityId playerId) = 0;
    virtual void StartAiming(core::EntityId playerId) = 0;
    virtual void StopAiming(core::EntityId playerId) = 0;
    /// Lowers the weapon until RestoreAiming is called. IsAiming remains true.
    virtual void PauseAiming(core::EntityId playerId) = 0;
    virtual void RestoreAiming(core::EntityId playerId) = 0;
};

} // namespace weapons
