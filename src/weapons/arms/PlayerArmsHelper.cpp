#include "weapons/arms/PlayerArmsHelper.h"

#include "inventory/Inventory.h"

namespace weapons {

using inventory::ItemInstanceId;

namespace {

/// The hands are about to be needed for something else than weapons.
bool IsBusy(const ArmsContext& arms) {
    return arms.Command == EArmsCommand::Ability || arms.Command == EArmsCommand::UseConsumable ||
           arms.TargetActivity == EArmsActivity::Ability || arms.TargetActivity == EArmsActivity::UseConsumable;
}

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
    // Who holds the trigger asks for it in every frame, and for anything else only once.
    if (arms.Command == EArmsCommand::None || arms.Command == EArmsCommand::Attack) {
        arms.Weapon->UninterruptedBurst = uninterruptedBurst;
        arms.Command = EArmsCommand::Attack;
    }
}

void PlayerArmsHelper::QuickAttack(core::EntityId playerId) {
    ArmsContext& arms = Of(playerId);
    const bool isStriking = IsAttackState(playerId) && arms.TargetActivity == EArmsActivity::QuickAttack;
    // Between two weapons it would replace what the hands are on their way to.
    if (arms.Command != EArmsCommand::Sheath && !IsBusy(arms) && !isStriking && !IsReloadingState(playerId) &&
        !IsWeaponSelectionState(playerId)) {
        arms.Command = EArmsCommand::QuickAttack;
        arms.TargetActivity = EArmsActivity::QuickAttack;
    }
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
    const EArmsState state = Of(playerId).CurrentState;
    return state == EArmsState::EmptyHands || state == EArmsState::Sheathing || state == EArmsState::Unsheathing;
}

bool PlayerArmsHelper::TryToSelectNextWeapon(core::EntityId playerId) {
    const ArmsContext& arms = Of(playerId);
    if (!arms.Weapon->WeaponInstance) {
        core::Logger::LogWarning("Current weapon is missing. We cannot select the next without the current.");
        return false;
    }
    const int32_t current = arms.Inventory->FindIndexOfWeapon(arms.Weapon->WeaponInstance->TargetInstanceId);
    return current >= 0 && TryToSelectWeapon(playerId, (current + 1) % 2);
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
    if (Holds(arms, weaponId) || IsBusy(arms)) {
        return false;
    }
    arms.Command = EArmsCommand::Sheath;
    arms.TargetActivity = EArmsActivity::ChangeWeapon;
    arms.Weapon->NextWeaponId = weaponId;
    arms.Weapon->NextWeaponInstance = _instances.TryGet(weaponId);
    if (_remote) {
        _remote->OnUpdateWeaponComponent(playerId, *arms.Weapon);
    }
    return true;
}

bool PlayerArmsHelper::TryToThrowWeapon(core::EntityId playerId, const ItemInstanceId& weaponId) {
    ArmsContext& arms = Of(playerId);
    if (!Holds(arms, weaponId)) {
        return false;
    }
    arms.Command = EArmsCommand::Sheath;
    arms.TargetActivity = EArmsActivity::Throw;
    return true;
}

void PlayerArmsHelper::ChangeAiming(core::EntityId playerId) {
    ArmsContext& arms = Of(playerId);
    if (arms.Command != EArmsCommand::Sheath) {
        arms.Command = EArmsCommand::Aim;
        StopSprint(playerId);
    }
}

void PlayerArmsHelper::StartReload(core::EntityId playerId) {
    ArmsContext& arms = Of(playerId);
    const auto& weapon = arms.Weapon->WeaponInstance;
    if (weapon && _weapons.CanReload(*weapon)) {
        arms.Command = EArmsCommand::Reload;
        StopSprint(playerId);
    }
}

void PlayerArmsHelper::StopSprint(core::EntityId playerId) {
    _characters.Get(playerId)->Command = players::ECharacterCommand::StopSprint;
}

} // namespace weapons
