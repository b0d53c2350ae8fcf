#pragma once

#include "core/entities/EntityIdDatabase.h"
#include "core/math/Vectors.h"
#include "inventory/Instances.h"
#include "weapons/FireModes.h"
#include "weapons/Strategies.h"

#include <optional>

namespace weapons {

/// Component: what a player holds, and what it will hold next.
struct Weapon {
    inventory::ItemInstanceId NextWeaponId = inventory::ItemInstanceId::None(); // chosen to be drawn next
    std::shared_ptr<inventory::WeaponInstance> NextWeaponInstance;
    std::shared_ptr<inventory::WeaponInstance> WeaponInstance; // null for empty hands and fists
    inventory::ItemId WeaponId;
    int32_t WeaponSlotIndex = -1; // the inventory's cell of the weapon in hand
    bool WasAiming = false;

    // How the weapon in hand is used; null for empty hands.
    IReloadingStateStrategy* ReloadingStrategy = nullptr;
    IAttackStrategy* AttackStrategy = nullptr;
    inventory::WeaponAnimationDuration AnimationDuration;

    bool UninterruptedBurst = false; // it must be fired to its end
    int32_t RoundsInBurstCounter = 0;
    EReloadingState ReloadingState = EReloadingState::Begin;
    float ReloadingSeconds = 0;  // that the present reload takes
    float RestShootingPause = 0; // seconds left of the pause that the reload has cut short
    WeaponAccuracy Accuracy;
    EWeaponAccuracyType AccuracyType = EWeaponAccuracyType::Normal;
    weapons::FireModeModel FireModeModel;
    float AutoFireProgress = -1;                 // what is left of the delay, 1 to 0; -1 when idle
    std::vector<core::EntityId> CapturedTargets; // of the present attack
};

using IWeaponDatabase = core::IEntityIdDatabase<Weapon>;

class IWeaponController {
public:
    virtual ~IWeaponController() = default;
    virtual void SetWeapon(core::EntityId playerId, const inventory::ItemInstanceId& weaponId) = 0;
    /// Empties the hands.
    virtual void RemoveWeapon(core::EntityId playerId) = 0;
};

/// Which of a player's two weapons is meant: the one in hand, else the first there is; or the other of the inventory.
enum class EWeaponRequest { Current, Other };
BOOST_DESCRIBE_ENUM(EWeaponRequest, Current, Other)

/// The two weapons of a player, as ids or as instances. There may be no other.
template <class T>
struct WeaponPair {
    T Current;
    T Other;
};

/// Finds a player's weapons and moves their rounds. `weaponInInventory` takes the weapon chosen to be drawn for the
/// current one, instead of that in hand.
class IPlayerWeaponHelper {
public:
    using Instance = std::shared_ptr<inventory::WeaponInstance>;

    virtual ~IPlayerWeaponHelper() = default;
    /// Adds spare rounds, as many as there is room for; how many they were. Universal rounds are worth more or fewer of
    /// the weapon's own.
    virtual int32_t TryAddAmmoInStorage(core::EntityId playerId, EWeaponRequest request, int32_t amount,
                                        bool isUniversal) = 0;
    virtual int32_t TryAddAmmoInStorage(core::EntityId playerId, inventory::WeaponInstance& weapon, int32_t amount,
                                        bool isUniversal) = 0;
    virtual bool CanReload(const inventory::WeaponInstance& weapon) const = 0;
    /// Fills the magazine from the spare rounds, up to the desired amount.
    virtual void Reload(inventory::WeaponInstance& weapon, int32_t desiredMagazineAmount) = 0;
    virtual bool HasWeapon(core::EntityId playerId, EWeaponRequest request, bool weaponInInventory) const = 0;
    virtual bool IsMeleeWeaponEquipped(core::EntityId playerId) const = 0;
    /// The player's weapon; null when there is no such one.
    virtual Instance GetWeapon(core::EntityId playerId, EWeaponRequest request, bool weaponInInventory) const = 0;
    /// The spare rounds; -1 without such a weapon.
    virtual int32_t GetTotalAmmoInInventory(core::EntityId playerId, EWeaponRequest request,
                                            bool weaponInInventory) const = 0;
    /// The ids of both weapons; nothing without a weapon.
    virtual std::optional<WeaponPair<inventory::ItemInstanceId>> TryGetWeaponIds(core::EntityId playerId,
                                                                                 bool weaponInInventory) const = 0;
    virtual std::optional<WeaponPair<Instance>> TryGetWeapons(core::EntityId playerId,
                                                              bool weaponInInventory) const = 0;
    /// What is in the cell; null when that is empty.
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
    /// How many of the weapon's own rounds that many universal ones are worth.
    virtual int32_t ConvertAmmoForWeapon(const inventory::ItemId& weaponId, int32_t amount) const = 0;
};

} // namespace weapons
