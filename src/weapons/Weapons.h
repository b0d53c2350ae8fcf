#pragma once

#include "core/entities/EntityIdDatabase.h"
#include "core/math/Vectors.h"
#include "core/random/RandomProvider.h"
#include "inventory/Instances.h"
#include "weapons/FireModes.h"
#include "weapons/Strategies.h"

#include <optional>

namespace weapons {

/// Component: the weapon that a player holds, and the one to draw next.
struct Weapon {
    // The weapon to draw next; once drawn, the one in hand.
    inventory::ItemInstanceId NextWeaponId = inventory::ItemInstanceId::None();
    std::shared_ptr<inventory::WeaponInstance> NextWeaponInstance;
    std::shared_ptr<inventory::WeaponInstance> WeaponInstance; // the weapon in hand; null if there is none
    inventory::ItemId WeaponId;
    int32_t WeaponSlotIndex = -1; // inventory slot of the weapon in hand
    bool WasAiming = false;

    // The behaviour of the weapon in hand; null if the hands are empty.
    IReloadingStateStrategy* ReloadingStrategy = nullptr;
    IAttackStrategy* AttackStrategy = nullptr;
    inventory::WeaponAnimationDuration AnimationDuration;

    bool UninterruptedBurst = false; // the burst continues even if the player stops firing
    int32_t RoundsInBurstCounter = 0;
    EReloadingState ReloadingState = EReloadingState::Begin;
    float ReloadingSeconds = 0;  // duration of the current reload
    float RestShootingPause = 0; // seconds left of the pause after a shot, if a reload has interrupted it
    float TriggerLock = 0; // seconds until the trigger counts as released, if it was held when the player reloaded
    WeaponAccuracy Accuracy;
    EWeaponAccuracyType AccuracyType = EWeaponAccuracyType::Normal;
    weapons::FireModeModel FireModeModel;
    float AutoFireProgress = -1; // fraction left of the delay before automatic fire; -1 without a target
    std::vector<core::EntityId> CapturedTargets; // targets of the current attack

    // How often the player has attacked, not counting quick attacks. In online matches, it determines the random
    // numbers of each shot, so that they are the same on the player's device and on the server. Otherwise nullopt.
    std::optional<int32_t> AttackCount;
    std::optional<core::RandomProvider> ShotRandom; // of the latest shot; nullopt if it used the match's numbers
    // Attacks on this device that the server hasn't reported yet; their rounds are still in the magazine.
    int32_t UnreportedAttacks = 0;
    // Attacks on this device whose hits aren't known yet, because the server hasn't even reported the attacks.
    int32_t PendingAttacks = 0;

    /// Whether the player has fired every round in the magazine, but the server hasn't reported all of them yet.
    bool HasFiredLastRound() const {
        return WeaponInstance && WeaponInstance->MagazineAmount > 0 &&
               WeaponInstance->MagazineAmount <= UnreportedAttacks;
    }
};

/// Returns the random numbers for a player's latest shot.
inline core::IRandomProvider& ShotRandom(const core::EntitiesContext& entities, core::EntityId playerId,
                                         core::IRandomProvider& match) {
    auto* weapon = entities.TryGet<Weapon>(playerId);
    return weapon && weapon->ShotRandom ? *weapon->ShotRandom : match;
}

using IWeaponDatabase = core::IEntityIdDatabase<Weapon>;

class IWeaponController {
public:
    virtual ~IWeaponController() = default;
    virtual void SetWeapon(core::EntityId playerId, const inventory::ItemInstanceId& weaponId) = 0;
    /// Empties the player's hands, but keeps the choice of the next weapon.
    virtual void RemoveWeapon(core::EntityId playerId) = 0;
};

/// Selects one of a player's two weapons: the one in hand (or the first in the inventory if the hands are empty), or
/// the other one.
enum class EWeaponRequest { Current, Other };
BOOST_DESCRIBE_ENUM(EWeaponRequest, Current, Other)

/// A player's current weapon and the other one, as ids or instances. The other one may be empty.
template <class T>
struct WeaponPair {
    T Current;
    T Other;
};

/// Finds a player's weapons and manages their ammunition. If `weaponInInventory` is true, the current weapon is the one
/// to be drawn next instead of the one in hand.
class IPlayerWeaponHelper {
public:
    using Instance = std::shared_ptr<inventory::WeaponInstance>;

    virtual ~IPlayerWeaponHelper() = default;
    /// Adds rounds to the reserve, up to its limit, and returns how many were added. Universal rounds are converted
    /// into the weapon's own first.
    virtual int32_t TryAddAmmoInStorage(core::EntityId playerId, EWeaponRequest request, int32_t amount,
                                        bool isUniversal) = 0;
    virtual int32_t TryAddAmmoInStorage(core::EntityId playerId, inventory::WeaponInstance& weapon, int32_t amount,
                                        bool isUniversal) = 0;
    virtual bool CanReload(const inventory::WeaponInstance& weapon) const = 0;
    /// Whether the weapon in hand can be reloaded. Counts rounds as fired even if the server hasn't reported them yet.
    virtual bool CanReloadInHand(const Weapon& hands) const = 0;
    /// Fills the magazine from the reserve, up to the desired amount.
    virtual void Reload(inventory::WeaponInstance& weapon, int32_t desiredMagazineAmount) = 0;
    virtual bool HasWeapon(core::EntityId playerId, EWeaponRequest request, bool weaponInInventory) const = 0;
    virtual bool IsMeleeWeaponEquipped(core::EntityId playerId) const = 0;
    /// Returns the player's current or other weapon, or null if there is none. With `weaponInInventory`, the current
    /// weapon is the selected one, even if it isn't in hand yet.
    virtual Instance GetWeapon(core::EntityId playerId, EWeaponRequest request, bool weaponInInventory) const = 0;
    /// Returns the number of rounds in reserve; -1 if there is no such weapon.
    virtual int32_t GetTotalAmmoInInventory(core::EntityId playerId, EWeaponRequest request,
                                            bool weaponInInventory) const = 0;
    /// Returns the ids of both weapons, or nullopt if the player has none.
    virtual std::optional<WeaponPair<inventory::ItemInstanceId>> TryGetWeaponIds(core::EntityId playerId,
                                                                                 bool weaponInInventory) const = 0;
    virtual std::optional<WeaponPair<Instance>> TryGetWeapons(core::EntityId playerId,
                                                              bool weaponInInventory) const = 0;
    /// Returns the weapon in an inventory slot, or null if the slot is empty.
    virtual Instance TryGetWeaponFromInventory(core::EntityId playerId, int32_t index) const = 0;
};

class IWeaponMuzzleProvider {
public:
    virtual ~IWeaponMuzzleProvider() = default;
    virtual core::Vector3 GetMuzzlePosition(core::EntityId playerId) const = 0;
};

class IUniversalAmmunitionConverter {
public:
    virtual ~IUniversalAmmunitionConverter() = default;
    /// Returns how many of the weapon's own rounds this amount of universal rounds is worth. Weapons without an
    /// exchange rate always get 10 rounds.
    virtual int32_t ConvertAmmoForWeapon(const inventory::ItemId& weaponId, int32_t amount) const = 0;
};

} // namespace weapons
