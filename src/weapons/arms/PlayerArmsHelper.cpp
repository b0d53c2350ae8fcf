#include "weapons/arms/PlayerArmsHelper.h"

#include "inventory/Inventory.h"
#include "weapons/strategies/ReloadingStrategies.h"

namespace weapons {

using inventory::ItemInstanceId;

namespace {

bool Holds(const ArmsContext& arms, const ItemInstanceId& weaponId) {
    const auto& weapon = arms.Weapon->WeaponInstance;
    return weapon && weapon->TargetInstanceId == weaponId;
}

} // namespace

ArmsContext& PlayerArmsHelper::Of(core::EntityId playerId) const {
    if (ArmsContext* arms = _arms.TryGet(playerId)) {
        return *arms;
    }
    throw core::KeyNotFoundError(core::Format("The entity {0} has no arms.", playerId));
}

void PlayerArmsHelper::Attack(core::EntityId playerId, bool uninterruptedBurst) {
    ArmsContext& arms = Of(playerId);
    if (!arms.Weapon->HasFiredLastRound() && arms.Request(EArmsCommand::Attack)) {
        arms.Weapon->UninterruptedBurst = uninterruptedBurst;
    }
}

void PlayerArmsHelper::PrepareReportedAttack(core::EntityId playerId, int32_t number) {
    constexpr float MaxLateness = 0.25f; // seconds
    ArmsContext& arms = Of(playerId);
    Weapon& weapon = *arms.Weapon;
    weapon.AttackCount = number - 1;
    weapon.TriggerLock = 0; // the player's device has already noticed that they have released the trigger
    // The attack may arrive late, when the old magazine is already out here. Then this attack and all later ones would
    // be lost until the end of the reload, so the reload begins again.
    const float latest = ReloadingStateRifleStrategy::LeftWhenMagazineRemoved * weapon.ReloadingSeconds - MaxLateness;
    if (arms.CurrentState == EArmsState::Reloading && arms.Pause > latest &&
        HasAmmoInMagazine(weapon.WeaponInstance.get())) {
        arms.Pause = weapon.ReloadingSeconds;
    }
}

void PlayerArmsHelper::QuickAttack(core::EntityId playerId) {
    if (CanQuickAttack(playerId)) {
        Of(playerId).Request(EArmsCommand::QuickAttack);
    }
}

bool PlayerArmsHelper::CanQuickAttack(core::EntityId playerId) const {
    const ArmsContext& arms = Of(playerId);
    return !arms.IsQuickAttacking && !arms.IsUsing() && !IsReloadingState(playerId) &&
           !IsWeaponSelectionState(playerId);
}

bool PlayerArmsHelper::CanAim(core::EntityId playerId) const {
    using enum EArmsState;
    const ArmsContext& arms = Of(playerId);
    const EArmsState state = arms.CurrentState;
    return !arms.IsQuickAttacking && (state == Armed || state == Attack || state == OutOfAmmo || state == Reloading);
}

bool PlayerArmsHelper::IsAttackState(core::EntityId playerId) const {
    return Of(playerId).CurrentState == EArmsState::Attack;
}

bool PlayerArmsHelper::IsReloadingState(core::EntityId playerId) const {
    return Of(playerId).CurrentState == EArmsState::Reloading;
}

bool PlayerArmsHelper::IsOutOfAmmoState(core::EntityId playerId) const {
    return Of(playerId).CurrentState == EArmsState::OutOfAmmo;
}

bool PlayerArmsHelper::IsWeaponSelectionState(core::EntityId playerId) const {
    using enum EArmsState;
    const ArmsContext& arms = Of(playerId);
    const EArmsState state = arms.CurrentState;
    const bool isUsing = state == Ability || state == UseConsumable;
    return state == EmptyHands || state == Sheathing || state == Unsheathing ||
           (isUsing && arms.Weapon->NextWeaponInstance != arms.Weapon->WeaponInstance);
}

bool PlayerArmsHelper::TryToSelectNextWeapon(core::EntityId playerId) {
    const ArmsContext& arms = Of(playerId);
    if (!arms.Weapon->WeaponInstance) {
        core::Logger::LogWarning("Current weapon is missing. We cannot select the next without the current.");
        return false;
    }
    const ItemInstanceId& chosen = arms.Weapon->NextWeaponId; // possibly not in hand yet
    return arms.Inventory->HasWeapon(chosen) &&
           TryToSelectWeapon(playerId, (arms.Inventory->FindIndexOfWeapon(chosen) + 1) % 2);
}

bool PlayerArmsHelper::TryToSelectWeapon(core::EntityId playerId, int32_t index) {
    const inventory::PlayerInventory& inventory = *Of(playerId).Inventory;
    if (!inventory.HasWeaponWithIndex(index)) {
        return false;
    }
    const ItemInstanceId& weapon = inventory.Weapons[static_cast<size_t>(index)];
    return !weapon.IsNone() && TryToSelectWeapon(playerId, weapon);
}

bool PlayerArmsHelper::TryToSelectWeapon(core::EntityId playerId, const ItemInstanceId& weaponId) {
    ArmsContext& arms = Of(playerId);
    if (arms.Weapon->NextWeaponId == weaponId || !(arms.IsUsing() || arms.Request(EArmsCommand::Sheath))) {
        return false;
    }
    arms.Weapon->NextWeaponId = weaponId;
    arms.Weapon->NextWeaponInstance = _instances.TryGet(weaponId);
    if (_remote) {
        _remote->OnUpdateWeaponComponent(playerId, *arms.Weapon);
    }
    return true;
}

bool PlayerArmsHelper::TryToThrowWeapon(core::EntityId playerId, const ItemInstanceId& weaponId) {
    ArmsContext& arms = Of(playerId);
    return Holds(arms, weaponId) && arms.Request(EArmsCommand::Throw);
}

void PlayerArmsHelper::ChangeAiming(core::EntityId playerId) {
    if (Of(playerId).Request(EArmsCommand::Aim)) {
        StopSprint(playerId);
    }
}

void PlayerArmsHelper::SetAiming(core::EntityId playerId, bool isAiming) {
    const Weapon& weapon = *Of(playerId).Weapon;
    if (weapon.WasAiming != isAiming && weapon.WeaponInstance && !IsMeleeOrFists(weapon.WeaponInstance.get())) {
        ChangeAiming(playerId);
    }
}

void PlayerArmsHelper::StartReload(core::EntityId playerId) {
    ArmsContext& arms = Of(playerId);
    if (arms.Weapon->WeaponInstance && _weapons.CanReloadInHand(*arms.Weapon) && arms.Request(EArmsCommand::Reload)) {
        StopSprint(playerId);
    }
}

void PlayerArmsHelper::StopSprint(core::EntityId playerId) {
    _characters.Get(playerId)->Request(players::ECharacterCommand::StopSprint);
}

} // namespace weapons
