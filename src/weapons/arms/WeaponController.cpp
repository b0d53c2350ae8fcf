#include "weapons/arms/WeaponController.h"

#include "physics/PhysTransform.h"
#include "weapons/WeaponSignals.h"

namespace weapons {

void WeaponController::SetWeapon(core::EntityId playerId, const inventory::ItemInstanceId& weaponId) {
    Weapon& weapon = *_weapons.Get(playerId);
    const std::shared_ptr<inventory::WeaponInstance> instance = _instances.TryGet(weaponId);
    if (!instance) { // damaged messages can give one weapon to two players, and then take it from one of them
        core::Logger::LogError("There is no weapon {0}: the player's hands stay empty.", weaponId);
        return RemoveWeapon(playerId);
    }
    auto previous = std::exchange(weapon.WeaponInstance, instance);
    weapon.WeaponId = instance->ItemId;
    weapon.WeaponSlotIndex = _entities.Get<inventory::PlayerInventory>(playerId)->FindIndexOfWeapon(weaponId);
    weapon.ReloadingStrategy = &_reloading.Get(instance->Type);
    weapon.AttackStrategy = &_shooting.Get(weaponId, playerId);
    weapon.AnimationDuration = _durations.Get(instance->ItemId, instance->ReloadingAnimationTime);
    Announce(playerId, weapon, std::move(previous));
}

void WeaponController::RemoveWeapon(core::EntityId playerId) {
    Weapon& weapon = *_weapons.Get(playerId);
    auto previous = std::exchange(weapon.WeaponInstance, nullptr);
    weapon.WeaponId = {};
    weapon.WeaponSlotIndex = -1;
    weapon.ReloadingStrategy = nullptr;
    weapon.AttackStrategy = nullptr;
    weapon.AnimationDuration = {};
    Announce(playerId, weapon, std::move(previous));
}

void WeaponController::Announce(core::EntityId playerId, Weapon& weapon,
                                std::shared_ptr<inventory::WeaponInstance> previous) {
    _bus.Fire(WeaponChangedSignal{playerId, weapon.WeaponInstance, std::move(previous)});
    if (_remote) {
        _remote->OnUpdateWeaponComponent(playerId, weapon);
    }
}

void WeaponFiller::OnAdded(const players::PlayerAddedSignal& signal) {
    auto weapon = std::make_shared<Weapon>();
    _weapons.Add(signal.Player.EntityId, weapon);
    if (_remote) {
        _remote->OnUpdateWeaponComponent(signal.Player.EntityId, *weapon);
    }
}

core::Vector3 WeaponMuzzleProvider::GetMuzzlePosition(core::EntityId playerId) const {
    return _entities.Get<physics::PhysTransform>(playerId)->DisplayedPoint(_settings.PlayerMuzzlePosition);
}

} // namespace weapons
