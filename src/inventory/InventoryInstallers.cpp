/*
 * Registers the item tables, the inventory services and the loot services in the dependency
 * container, one installer for each group. The item tables for weapons, ammunition, consumables
 * and explosives are cut from a single InventoryDatabase, which is itself built from a config
 * record. The inventory and loot installers also ask players::IsSimulated, so the set of services
 * they bind depends on the container they run in.
 */
#include "inventory/InventoryInstallers.h"

#include "core/installers/Records.h"
#include "inventory/items/ItemBuilding.h"
#include "inventory/items/ItemDatabases.h"
#include "inventory/items/ItemGiving.h"
#include "inventory/items/SpawnInventory.h"
#include "inventory/items/WeaponCells.h"
#include "inventory/items/WeaponHandling.h"
#include "inventory/loot/DeathLoot.h"
#include "inventory/loot/DroppedWeapons.h"
#include "inventory/loot/LootOnGround.h"
#include "inventory/loot/PickUp.h"
#include "players/registry/PlayerInfo.h"
#include "weapons/WeaponUpgrades.h"

namespace inventory {

namespace {

/// Binds the table of one kind of item, which is a part of InventoryDatabase.
template <auto Rows>
void BindRows(core::Container& container) {
    // The parameter has no name because it only serves to deduce TRow from the member pointer:
    // &InventoryDatabase::Weapons, for example, yields the row type of that vector. The lambda is
    // called at once with Rows, and the inner factory can use Rows without a capture because it is
    // a template argument.
    [&]<class TRow>(std::vector<TRow> InventoryDatabase::*) {
        container.BindFactory<InventoryItemsDatabase<TRow>>([](core::Container& c) {
            return std::make_unique<InventoryItemsDatabase<TRow>>(c.Get<InventoryDatabase>().*Rows);
        });
    }(Rows);
}

} // namespace

void RawItemsDatabaseInstaller::InstallBindings() {
    core::Container& container = Container();
    // The factories made by BindRows get InventoryDatabase from the container, so they depend on
    // this binding.
    container.BindFactory<InventoryDatabase>([](core::Container& c) {
        return std::make_unique<InventoryDatabase>(
            c.Get<core::IConfigReader>().GetData<InventoryDatabase>(InventoryDatabase::Name()));
    });
    container.Bind<ItemsDatabase>();
    container.Bind<ItemIdConverter>();
    container.Bind<AttachmentItemDatabase>();
    container.Bind<AttachmentIdConverter>();
    container.Bind<ArmorItemDatabase>();
    BindRows<&InventoryDatabase::Weapons>(container);
    BindRows<&InventoryDatabase::Ammunitions>(container);
    BindRows<&InventoryDatabase::Consumables>(container);
    BindRows<&InventoryDatabase::Explosives>(container);

    core::BindRecord<WeaponAnimationDurationDatabaseAsset>(container);
    container.Bind<WeaponAnimationDurationDatabase>();
    core::BindRecord<weapons::WeaponUpgradesDatabaseAsset>(container);
    container.Bind<weapons::WeaponUpgradesDatabase>();
    // This record is bound without a separate database class, unlike the two pairs above.
    core::BindRecord<ItemLootTemplatesDatabase>(container);
    core::BindRecord<LootBoxKeysChancesDatabaseAsset>(container);
}

void RawInventoryInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<ItemInstanceIdGenerator>();
    container.Bind<WeaponInstancesDatabase>();
    container.Bind<ExplosiveInstanceDatabase>();
    container.Bind<WeaponBuilder>();
    container.Bind<ExplosiveBuilder>();
    container.Bind<ItemsFactory>();
    container.Bind<DefaultExplosivesFiller>();

    container.Bind<InventorySignalBus>();
    // Of the bindings in this method, only the three signal handlers are marked Eager. Each ties
    // one signal type to a listener method.
    container.Bind<InventoryChangedSignalHandler>().Eager();
    container.Bind<InventoryItemsHelper>();
    container.Bind<InventoryWeaponHelper>();
    container.Bind<InventoryWeaponAddedSignalHandler>().Eager();
    container.Bind<InventoryWeaponRemovedSignalHandler>().Eager();
    container.Bind<InventoryWeaponChangedHandler>();
    // There is no alternative binding for the other case, so code that also runs there can't count
    // on this installer for a ThrownWeaponHandler.
    if (players::IsSimulated(container)) {
        container.Bind<ThrownWeaponHandler>();
    }
    container.Bind<WeaponFitter>();
    container.Bind<ButtGunController>();

    container.Bind<InventoryGiveController>();
    container.Bind<WeaponGiveHandler>();
    container.Bind<AmmunitionGiveHandler>();
    container.Bind<ConsumableGiveHandler>();
    container.Bind<CurrencyGiveHandler>();
    container.Bind<ConsumableItemApplicator>();
    container.Bind<WeaponHandling>();
}

void RawLootInstaller::InstallBindings() {
    core::Container& container = Container();
    const bool isSimulated = players::IsSimulated(container);
    if (isSimulated) {
        container.Bind<PlayerTriggerWithLootHandler>();
        container.Bind<PlayerDeadItemLootHandler>();
        container.Bind<ItemLootOnSceneLimiter>();
    }
    container.Bind<ItemLootSpawner>();
    container.Bind<ItemLootGroundPlacer>();
    container.Bind<ItemLootHelper>();
    // Exactly one pick-up controller is bound. A simulated container gets ItemLootPickUpController
    // along with the three services above; any other gets ReplicatedLootPickUpController and none
    // of those three.
    if (isSimulated) {
        container.Bind<ItemLootPickUpController>();
    } else {
        container.Bind<ReplicatedLootPickUpController>();
    }
    container.Bind<ItemLootPickUpStorage>();
    container.Bind<ItemLootSpawnedSignalHandler>().Eager();
    container.Bind<ItemLootDestroyingSignalHandler>().Eager();
    container.Bind<ItemLootPickUpSignalHandler>().Eager();
    // The matching record, LootBoxKeysChancesDatabaseAsset, is bound in RawItemsDatabaseInstaller,
    // so this pair is split between two installers.
    container.Bind<LootBoxKeysChancesDatabase>();
    container.Bind<KeyDropCalculator>();
}

} // namespace inventory
