#pragma once

#include "inventory/Inventory.h"
#include "inventory/ItemTables.h"
#include "match/RemoteEventsSender.h"
#include "weapons/Weapons.h"
#include "weapons/WeaponsSettings.h"

namespace weapons {

class PlayerWeaponHelper final : public core::Implements<IPlayerWeaponHelper> {
public:
    PlayerWeaponHelper(const IWeaponDatabase& weapons, const core::EntitiesContext& entities,
                       const inventory::IWeaponInstancesDatabase& instances, const WeaponsSettings& settings,
                       const IUniversalAmmunitionConverter& converter, match::IRemoteEventsSender* remote)
        : _weapons(weapons),
          _entities(entities),
          _instances(instances),
          _settings(settings),
          _converter(converter),
          _remote(remote) {}

    int32_t TryAddAmmoInStorage(core::EntityId playerId, EWeaponRequest request, int32_t amount,
                                bool isUniversal) override;
    int32_t TryAddAmmoInStorage(core::EntityId playerId, inventory::WeaponInstance& weapon, int32_t amount,
                                bool isUniversal) override;
    bool CanReload(const inventory::WeaponInstance& weapon) const override;
    bool CanReloadInHand(const Weapon& hands) const override;
    void Reload(inventory::WeaponInstance& weapon, int32_t desiredMagazineAmount) override;
    bool HasWeapon(core::EntityId playerId, EWeaponRequest request, bool weaponInInventory) const override;
    bool IsMeleeWeaponEquipped(core::EntityId playerId) const override;
    Instance GetWeapon(core::EntityId playerId, EWeaponRequest request, bool weaponInInventory) const override;
    int32_t GetTotalAmmoInInventory(core::EntityId playerId, EWeaponRequest request,
                                    bool weaponInInventory) const override;
    std::optional<WeaponPair<inventory::ItemInstanceId>> TryGetWeaponIds(core::EntityId playerId,
                                                                         bool weaponInInventory) const override;
    std::optional<WeaponPair<Instance>> TryGetWeapons(core::EntityId playerId, bool weaponInInventory) const override;
    Instance TryGetWeaponFromInventory(core::EntityId playerId, int32_t index) const override;

private:
    const IWeaponDatabase& _weapons;
    const core::EntitiesContext& _entities;
    const inventory::IWeaponInstancesDatabase& _instances;
    const WeaponsSettings& _settings;
    const IUniversalAmmunitionConverter& _converter;
    match::IRemoteEventsSender* _remote;
};

class UniversalAmmunitionConverter final : public core::Implements<IUniversalAmmunitionConverter> {
public:
    explicit UniversalAmmunitionConverter(const inventory::IWeaponItemsDatabase& items) : _items(items) {}

    int32_t ConvertAmmoForWeapon(const inventory::ItemId& weaponId, int32_t amount) const override;

private:
    const inventory::IWeaponItemsDatabase& _items;
};

} // namespace weapons
