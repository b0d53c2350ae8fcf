/*
 * Keeps the counts of a player's stackable items and gives out new items according to their type.
 * InventoryGiveController looks the item up and offers it to the handlers of its type: weapons go
 * to the weapon cells, ammunition to a weapon's storage, currency and stored consumables to the
 * item counts, and consumables with AutoApply straight to the character. The count changes made
 * here go through InventoryItemsHelper::Change, which writes first and reports afterwards. TryGive
 * doesn't call CanGive, so a caller that cares about the answer has to ask first.
 */
#include "inventory/items/ItemGiving.h"

#include "core/collections/Collections.h"
#include "inventory/ItemsConst.h"

#include <cmath>

namespace inventory {

// Adds as much as fits and returns true even if part of `count` is lost. An item that the tables
// don't have gets a stack size of 0, so a player with none of it gets nothing.
bool InventoryItemsHelper::AddItems(core::EntityId playerId, const ItemId& itemId, int32_t count) {
    const int32_t stack = StackSize(itemId);
    const int32_t current = ItemsCount(playerId, itemId);
    if (count <= 0 || current == stack) {
        return false;
    }
    // Compares with the free room instead of the sum, so a huge `count` can't overflow. With a
    // stack of 100 and 90 in it, adding 30 gives 30 > 10 and stores 100, while adding 5 stores 95.
    Change(playerId, itemId, count > stack - current ? stack : current + count);
    return true;
}

// Turns the target into a difference, so raising a count is still limited by the stack size.
// Returns false if the count is already right.
bool InventoryItemsHelper::SetItems(core::EntityId playerId, const ItemId& itemId, int32_t count) {
    const int32_t current = ItemsCount(playerId, itemId);
    if (count > current) {
        return AddItems(playerId, itemId, count - current);
    }
    RemoveItems(playerId, itemId, current - count);
    return count < current;
}

void InventoryItemsHelper::RemoveItems(core::EntityId playerId, const ItemId& itemId, int32_t amount) {
    if (amount > 0) {
        // Stops at 0 when asked for more than there is: 3 minus 5 stores 0. The entry stays in the
        // inventory with a count of 0.
        Change(playerId, itemId, std::max(ItemsCount(playerId, itemId) - amount, 0));
    }
}

bool InventoryItemsHelper::IsEnoughSpace(core::EntityId playerId, const ItemId& itemId, int32_t amount) const {
    // Demands room for the whole amount, unlike AddItems, which takes a part. Subtracting on the
    // right keeps large amounts from overflowing.
    return amount <= StackSize(itemId) - ItemsCount(playerId, itemId);
}

int32_t InventoryItemsHelper::ItemsCount(core::EntityId playerId, const ItemId& itemId) const {
    const auto inventory = _entities.Get<PlayerInventory>(playerId);
    return inventory ? core::GetValueOrDefault(inventory->Items, itemId) : 0;
}

int32_t InventoryItemsHelper::StackSize(const ItemId& itemId) const {
    const Item* item = _items.Get(itemId);
    return item ? item->StackSize : 0;
}

void InventoryItemsHelper::Change(core::EntityId playerId, const ItemId& itemId, int32_t count) {
    const auto inventory = _entities.Get<PlayerInventory>(playerId);
    if (!inventory) {
        return;
    }
    // The new count is stored before anyone is told, so the remote side and the listeners of the
    // signal both see the updated inventory. The old count is kept for the signal.
    const int32_t previous = std::exchange(inventory->Items.GetOrAdd(itemId), count);
    // The sender is optional; without one, only the local signal is fired.
    if (_remote) {
        _remote->OnUpdateInventory(playerId, *inventory);
    }
    _bus.Fire(InventoryChangedSignal{playerId, itemId, previous, count});
}

template <class F>
bool InventoryGiveController::Any(const ItemId& itemId, F predicate) const {
    const Item* item = _items.Get(itemId);
    // Ends at the first handler that returns true, so TryGive gives the item once. If a handler of
    // the right type refuses, later ones of that type still get their turn.
    for (IInventoryItemGiveHandler& handler : _handlers) {
        if (item && handler.ItemType() == item->Type && predicate(handler, *item)) {
            return true;
        }
    }
    return false;
}

bool InventoryGiveController::CanGive(core::EntityId playerId, const ItemId& itemId, int32_t amount) {
    return Any(itemId, [&](IInventoryItemGiveHandler& handler, const Item& item) {
        return handler.CanGive(playerId, item, amount);
    });
}

bool InventoryGiveController::TryGive(core::EntityId playerId, const ItemId& itemId, int32_t amount) {
    return Any(itemId, [&](IInventoryItemGiveHandler& handler, const Item& item) {
        return handler.TryGive(playerId, item, amount);
    });
}

bool WeaponGiveHandler::CanGive(core::EntityId playerId, const Item&, int32_t) {
    const auto arms = _entities.Get<weapons::ArmsContext>(playerId);
    if (!arms) {
        return false;
    }
    switch (arms->CurrentState) {
        using enum weapons::EArmsState;
    case EmptyHands:
    case Sheathing:
    case Unsheathing:
    case Throwing:
    case Ability:
    case UseConsumable:
        return false;
    case Reloading:
        // Reloading blocks the weapon only if the setting asks for this check.
        return !_settings.CheckReloadingWhenGiveWeapon;
    default:
        return true;
    }
}

bool WeaponGiveHandler::TryGive(core::EntityId playerId, const Item& item, int32_t amount) {
    if (amount > 1) {
        // Each weapon is an instance with its own id and takes a whole cell, so one call can't
        // hand out several.
        throw core::ArgumentError(core::Format("Weapons can't stacked, got {0} of {1}.", amount, item.Id));
    }
    const auto inventory = _entities.Get<PlayerInventory>(playerId);
    const auto held = _entities.Get<weapons::Weapon>(playerId);
    if (!inventory || !held) {
        return false;
    }
    const ItemInstanceId weapon = _ids.Next(item.Id);
    // An empty cell comes first, which means that nothing has to be removed from the player.
    if (const int32_t empty = inventory->FindIndexOfEmptyWeapon(); empty >= 0) {
        return _cells.PutWeaponToCell(playerId, weapon, empty);
    }
    int32_t cell = inventory->FindIndexOfWeapon(ItemsConst::Fist);
    if (cell < 0 && held->WeaponInstance) {
        cell = inventory->FindIndexOfWeapon(held->WeaponInstance->TargetInstanceId);
    }
    // The slot index of the held weapon is the last resort, for when neither the fists nor the
    // weapon in hand were found in a cell.
    return _cells.ReplaceWeaponInCell(playerId, weapon, cell < 0 ? held->WeaponSlotIndex : cell);
}

bool AmmunitionGiveHandler::CanGive(core::EntityId playerId, const Item& item, int32_t) {
    // Room for a single round is enough, whatever the amount, because a pickup may be taken in
    // part.
    return _counts.IsEnoughSpace(playerId, item.Id, 1);
}

bool AmmunitionGiveHandler::TryGive(core::EntityId playerId, const Item& item, int32_t amount) {
    const auto weapons = _weapons.TryGetWeapons(playerId, false);
    if (!weapons) {
        return false;
    }
    // Stops at the first weapon that takes any rounds and reports what was really added. If the
    // current weapon takes 10 of 30, the signal says 10 and the other weapon isn't offered the
    // remaining 20.
    for (const auto& weapon : {weapons->Current, weapons->Other}) {
        const int32_t added = weapon ? _weapons.TryAddAmmoInStorage(playerId, *weapon, amount, true) : 0;
        if (added > 0) {
            _bus.Fire(ItemLootPickUpSignal{playerId, playerId, item.Id, EItemType::Ammunition, added});
            return true;
        }
    }
    return false;
}

bool ConsumableGiveHandler::CanGive(core::EntityId playerId, const Item& item, int32_t amount) {
    return _counts.IsEnoughSpace(playerId, item.Id, amount);
}

bool ConsumableGiveHandler::TryGive(core::EntityId playerId, const Item& item, int32_t amount) {
    if (item.AutoApply) {
        return _applicator.TryApply(playerId, item.Id);
    }
    // AddItems alone would accept a part and lose the rest, so the room for the full amount is
    // checked first.
    return _counts.IsEnoughSpace(playerId, item.Id, amount) && _counts.AddItems(playerId, item.Id, amount);
}

ItemId CurrencyGiveHandler::ToCurrencyItemId(ECurrencyType type) {
    switch (type) {
    case ECurrencyType::GoldKey:
        return ItemsConst::GoldKeyItemId;
    case ECurrencyType::SilverKey:
        return ItemsConst::SilverKeyItemId;
    default:
        core::Logger::LogError("Can't determine currency item for type: {0}", type);
        // The fallback relies on the bronze case coming directly after this one.
        [[fallthrough]];
    case ECurrencyType::BronzeKey:
        return ItemsConst::BronzeKeyItemId;
    }
}

bool CurrencyGiveHandler::CanGive(core::EntityId, const Item&, int32_t) {
    return true;
}

bool CurrencyGiveHandler::TryGive(core::EntityId playerId, const Item& item, int32_t amount) {
    // The result is ignored on purpose of the contract: a full stack still counts as given, so the
    // controller reports success.
    _counts.AddItems(playerId, item.Id, amount);
    return true;
}

bool ConsumableItemApplicator::TryApply(core::EntityId playerId, const ItemId& itemId) {
    const ConsumableItem& item = _rows.Get(itemId);
    if (item.Type != EConsumableType::Aid && item.Type != EConsumableType::Armor) {
        core::Logger::LogWarning("ConsumableItemApplicator work only with Aid and Armor");
        return false;
    }
    bool isApplied = false;
    for (const EConsumableParameter parameter : item.Parameters) {
        // Apply stands on the left of `||` so that it runs for every parameter. The other way
        // round, an item with both health and armour would stop after the first one that worked.
        isApplied = Apply(playerId, parameter, item) || isApplied;
    }
    return isApplied;
}

bool ConsumableItemApplicator::Apply(core::EntityId playerId, EConsumableParameter parameter,
                                     const ConsumableItem& item) {
    const players::Character& character = players::GetCharacter(_entities, playerId);
    const players::CharacterModel& model = character.CurrentModel;
    // At the maximum nothing is applied and the result is false, so an item that changes nothing
    // is reported as not applied.
    if (parameter == EConsumableParameter::Armor && character.Armor < model.ArmorMaximum) {
        _characters.AddArmor(playerId, item.GetParamValue<float>(parameter));
        return true;
    }
    if (parameter == EConsumableParameter::Health && character.Health < model.HealthMaximum) {
        // Uses whole numbers: the multiplier is rounded to the nearest per cent, and the points that it adds or removes
        // are rounded down.
        const auto amount = item.GetParamValue<int32_t>(parameter);
        const auto percent = static_cast<int32_t>(std::lrint(model.HealthRestoreMultiplier * 100));
        // With 50 points and a multiplier of 0.75, 50 * 25 / 100 gives 12, so 38 points are
        // restored. With 1.25 the product is negative, the division gives -12, and the result is
        // 62.
        _characters.AddHealthDirect(playerId, static_cast<float>(amount - amount * (100 - percent) / 100));
        return true;
    }
    return false;
}

} // namespace inventory
