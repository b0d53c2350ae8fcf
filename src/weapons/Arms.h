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

// What a player's hands do.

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

/// What hands can be asked for.
enum class EArmsCommand {
    None,
    Reload,
    QuickAttack,
    Attack,
    Sheath, // to draw the chosen weapon
    Aim,
    Ability,
    UseConsumable,
    Throw
};
BOOST_DESCRIBE_ENUM(EArmsCommand, None, Reload, QuickAttack, Attack, Sheath, Aim, Ability, UseConsumable, Throw)

/// Whether the hands must let go of what they hold for it.
constexpr bool NeedsFreeHands(EArmsCommand command) {
    using enum EArmsCommand;
    return command == Sheath || command == Throw || command == Ability || command == UseConsumable;
}

/// How the arms are seen: on the whole body, or through the player's own eyes.
enum class EArmsType { Tps, Fps };
BOOST_DESCRIBE_ENUM(EArmsType, Tps, Fps)

/// Component: what a player's hands do at present, and all that they read and write.
struct ArmsContext {
    EArmsState PreviousState = EArmsState::None;
    EArmsState CurrentState = EArmsState::None;
    bool IsEnable = false;
    bool NeedToReset = false;
    float Pause = 0;                           // seconds left in a timed state
    EArmsCommand Command = EArmsCommand::None; // the one wish; seen by one update, or kept until the hands are free
    bool IsStriking = false;                   // the present attack is a blow, whatever the weapon
    EArmsType Type = EArmsType::Tps;
    core::EntityId PlayerId;
    std::shared_ptr<players::Body> Body;
    std::shared_ptr<players::Character> Character;
    std::shared_ptr<weapons::Weapon> Weapon;
    std::shared_ptr<inventory::PlayerInventory> Inventory;
    std::shared_ptr<players::AnimatorViewsCollection> Animators;

    bool IsActive() const { return IsEnable; }
    /// Whether the hands use something, or are about to: they draw the chosen weapon afterwards.
    bool IsUsing() const;

    /// The only way to ask the hands for something. It takes the place of what was asked before, unless that matters
    /// more; whether it did.
    bool Ask(EArmsCommand wish);
};

using IArmsContextDatabase = core::IEntityIdDatabase<ArmsContext>;
using IArmsState = core::IFsmState<EArmsState, ArmsContext>;
using IArmsFsm = core::IFsm<EArmsState, IArmsState, ArmsContext>;

struct ArmsSettings {
    float Sheating = 0;                       // seconds to holster a weapon, and to draw one
    float BoostedSheatingMultiplier = 0.5f;   // of these seconds, for who must holster fast
    float SheatingHitCooldown = 2;            // seconds after a hit in which one must
    float PauseBeforeInspecting = 15;         // idle seconds until one looks at the own weapon
    bool CheckReloadingWhenGiveWeapon = true; // who reloads is given no weapon
};
BOOST_DESCRIBE_STRUCT(ArmsSettings, (),
                      (Sheating, BoostedSheatingMultiplier, SheatingHitCooldown, PauseBeforeInspecting,
                       CheckReloadingWhenGiveWeapon))

/// Asks a player's hands for something. What they cannot do now is not done later, but for another weapon that is
/// chosen while they use something.
class IPlayerArmsHelper {
public:
    virtual ~IPlayerArmsHelper() = default;
    /// An uninterrupted burst is fired to its end, whatever is asked meanwhile.
    virtual void Attack(core::EntityId playerId, bool uninterruptedBurst) = 0;
    /// A blow with whatever is in hand.
    virtual void QuickAttack(core::EntityId playerId) = 0;
    virtual bool IsAttackState(core::EntityId playerId) const = 0;
    virtual bool IsReloadingState(core::EntityId playerId) const = 0;
    virtual bool TryToSelectNextWeapon(core::EntityId playerId) = 0;
    /// Selects the weapon in a cell of the inventory. Until it is drawn, another choice replaces it.
    virtual bool TryToSelectWeapon(core::EntityId playerId, int32_t index) = 0;
    virtual bool TryToSelectWeapon(core::EntityId playerId, const inventory::ItemInstanceId& weaponId) = 0;
    /// Whether the hands are between two weapons, or will be after what they use.
    virtual bool IsWeaponSelectionState(core::EntityId playerId) const = 0;
    virtual bool IsOutOfAmmoState(core::EntityId playerId) const = 0;
    /// Throws away a weapon; only the one in hand can be thrown.
    virtual bool TryToThrowWeapon(core::EntityId playerId, const inventory::ItemInstanceId& weaponId) = 0;
    virtual void ChangeAiming(core::EntityId playerId) = 0;
    /// Raises or lowers the sights. Does nothing when that is done already, or the weapon has no sights.
    virtual void SetAiming(core::EntityId playerId, bool isWanted) = 0;
    virtual void StartReload(core::EntityId playerId) = 0;
};

/// Looks down the sights, and tells it. Only the arms' states call it; players ask IPlayerArmsHelper.
class IAimingHelper {
public:
    virtual ~IAimingHelper() = default;
    virtual bool IsAiming(core::EntityId playerId) const = 0;
    /// Raises or lowers the sights. Does nothing without any.
    virtual void ChangeAiming(core::EntityId playerId) = 0;
    virtual void StartAiming(core::EntityId playerId) = 0;
    virtual void StopAiming(core::EntityId playerId) = 0;
    /// Lowers the weapon until it is restored; the player still wants to aim.
    virtual void PauseAiming(core::EntityId playerId) = 0;
    virtual void RestoreAiming(core::EntityId playerId) = 0;
};

} // namespace weapons
