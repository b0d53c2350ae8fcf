#include "weapons/arms/PlayerWeaponHelper.h"

namespace weapons {

using inventory::EWeaponType;
using inventory::ItemInstanceId;
using inventory::WeaponInstance;

int32_t PlayerWeaponHelper::TryAddAmmoInStorage(core::EntityId playerId, EWeaponRequest request, int32_t amount,
                                                bool isUniversal) {
    const Instance weapon = GetWeapon(playerId, request, false);
    return weapon ? TryAddAmmoInStorage(playerId, *weapon, amount, isUniversal) : 0;
}

int32_t PlayerWeaponHelper::TryAddAmmoInStorage(core::EntityId playerId, WeaponInstance& weapon, int32_t amount,
                                                bool isUniversal) {
    if (weapon.Type == EWeaponType::Melee) {
        return 0;
    }
    const int32_t rounds = isUniversal ? _converter.ConvertAmmoForWeapon(weapon.ItemId, amount) : amount;
    const int32_t room = std::max(_settings.MaxAmmoInWeapon - weapon.MagazineStorage, 0);
    const int32_t added = std::clamp(rounds, -weapon.MagazineStorage, room); // a negative amount removes rounds
    if (added != 0) {
        weapon.MagazineStorage += added;
        if (_remote) {
            _remote->OnUpdateWeaponComponent(playerId, *_weapons.Get(playerId));
        }
    }
    return added;
}

bool PlayerWeaponHelper::CanReload(const WeaponInstance& weapon) const {
    return weapon.MagazineAmount < weapon.MagazineMax && weapon.MagazineStorage > 0;
}

bool PlayerWeaponHelper::CanReloadInHand(const Weapon& hands) const {
    const WeaponInstance& weapon = *hands.WeaponInstance;
    return CanReload(weapon) || (hands.UnreportedAttacks > 0 && weapon.MagazineStorage > 0);
}

void PlayerWeaponHelper::Reload(WeaponInstance& weapon, int32_t desiredMagazineAmount) {
    const int32_t amount =
        std::min({weapon.MagazineMax, desiredMagazineAmount, weapon.MagazineAmount + weapon.MagazineStorage});
    if (!_settings.UnlimitedInventoryAmmo) {
        weapon.MagazineStorage -= amount - weapon.MagazineAmount;
    }
    weapon.MagazineAmount = amount;
}

bool PlayerWeaponHelper::HasWeapon(core::EntityId playerId, EWeaponRequest request, bool weaponInInventory) const {
    return GetWeapon(playerId, request, weaponInInventory) != nullptr;
}

bool PlayerWeaponHelper::IsMeleeWeaponEquipped(core::EntityId playerId) const {
    const Instance& weapon = _weapons.Get(playerId)->WeaponInstance;
    return weapon && weapon->Type == EWeaponType::Melee;
}

IPlayerWeaponHelper::Instance PlayerWeaponHelper::GetWeapon(core::EntityId playerId, EWeaponRequest request,
                                                            bool weaponInInventory) const {
    const auto weapons = TryGetWeapons(playerId, weaponInInventory);
    if (!weapons) {
        return nullptr;
    }
    return request == EWeaponRequest::Current ? weapons->Current : weapons->Other;
}

int32_t PlayerWeaponHelper::GetTotalAmmoInInventory(core::EntityId playerId, EWeaponRequest request,
                                                    bool weaponInInventory) const {
    const Instance weapon = GetWeapon(playerId, request, weaponInInventory);
    return weapon ? weapon->MagazineStorage : -1;
}

std::optional<WeaponPair<ItemInstanceId>> PlayerWeaponHelper::TryGetWeaponIds(core::EntityId playerId,
                                                                              bool weaponInInventory) const {
    const Weapon& weapon = *_weapons.Get(playerId);
    const auto& inventory = *_entities.Get<inventory::PlayerInventory>(playerId);
    const ItemInstanceId inHand =
        weapon.WeaponInstance ? weapon.WeaponInstance->TargetInstanceId : ItemInstanceId::None();
    ItemInstanceId current = weaponInInventory ? weapon.NextWeaponId : inHand;
    if (!inventory.HasWeapon(current)) {
        current = inventory.AnyWeapon();
    }
    if (current.IsNone()) {
        return {};
    }
    const auto& [first, second] = inventory.Weapons;
    return {{current, first == current ? second : first}};
}

std::optional<WeaponPair<IPlayerWeaponHelper::Instance>>
PlayerWeaponHelper::TryGetWeapons(core::EntityId playerId, bool weaponInInventory) const {
    const auto ids = TryGetWeaponIds(playerId, weaponInInventory);
    if (!ids) {
        return {};
    }
    return {{_instances.TryGet(ids->Current), _instances.TryGet(ids->Other)}};
}

IPlayerWeaponHelper::Instance PlayerWeaponHelper::TryGetWeaponFromInventory(core::EntityId playerId,
                                                                            int32_t index) const {
    if (!inventory::PlayerInventory::HasWeaponWithIndex(index)) {
        return nullptr;
    }
    return _instances.TryGet(_entities.Get<inventory::PlayerInventory>(playerId)->Weapons[static_cast<size_t>(index)]);
}

int32_t UniversalAmmunitionConverter::ConvertAmmoForWeapon(const inventory::ItemId& weaponId, int32_t amount) const {
    constexpr int32_t RoundsForFreeWeapon = 10;
    const inventory::WeaponItem* item = _items.TryGet(weaponId);
    if (!item) {
        return amount;
    }
    return item->UniversalAmmoCost == 0 ? RoundsForFreeWeapon : amount / item->UniversalAmmoCost;
}

} // namespace weapons
