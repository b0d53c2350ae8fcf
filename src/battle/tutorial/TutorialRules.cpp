/*
 * Adapts items, loot, ammunition, damage and controls to the tutorial, mostly in response to step
 * changes. A weapon passes through several of these classes: TutorialLootController spawns it when
 * its step begins, the type set by TutorialItems assigns it to TutorialInventoryItemGiveHandler,
 * and that handler stores and loads it. From then on TutorialAmmunitionFiller tops up the reserve
 * after reloads. TutorialRules sets the limits that hold from the beginning, before the steps
 * change anything.
 */
#include "battle/tutorial/TutorialRules.h"

#include "inventory/ItemsConst.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"

namespace battle {

using inventory::ItemInstanceId;
using inventory::ItemsConst::Fx200;
using inventory::ItemsConst::Katana;

TutorialItems::TutorialItems(inventory::IItemsDatabase& all) : Extends(core::TypeName<TutorialItems>()) {
    for (const auto& [id, item] : all.All()) {
        // A copy, so that the changes below don't reach the item in the database passed in.
        const auto own = std::make_shared<inventory::Item>(item);
        if (id == Katana || id == Fx200) {
            own->Type = inventory::EItemType::Tutorial;
            own->TakeOnContact = true;
        }
        Add(id, own);
    }
}

bool TutorialInventoryItemGiveHandler::TryGive(core::EntityId playerId, const inventory::Item& item, int32_t) {
    // Put reports failure as a negative index. The weapon then stays null, and the method returns
    // false before any ammunition is touched.
    const int32_t cell = Put(playerId, _ids.Next(item.Id));
    const auto weapon = cell >= 0 ? _weapons.TryGetWeaponFromInventory(playerId, cell) : nullptr;
    if (!weapon) {
        return false;
    }
    constexpr int32_t RoundsOfFx200 = 13; // one more than the magazine holds, because reloading hasn't been taught yet
    weapon->MagazineAmount = item.Id == Fx200 ? RoundsOfFx200 : weapon->MagazineMax;
    _weapons.TryAddAmmoInStorage(playerId, *weapon, TutorialAmmunitionFiller::RefillAmount, false);
    return true;
}

int32_t TutorialInventoryItemGiveHandler::Put(core::EntityId playerId, const ItemInstanceId& weapon) {
    const auto inventory = _entities.Get<inventory::PlayerInventory>(playerId);
    if (!inventory) {
        return -1;
    }
    // Fists occupy a weapon slot, so they are looked for before an empty one. With fists in slot
    // 0, the first weapon replaces them there and 0 is returned; the next weapon finds no fists
    // and goes on to the empty slot.
    if (const int32_t fists = inventory->FindIndexOfWeapon(inventory::ItemsConst::Fist); fists >= 0) {
        return _cells.ReplaceWeaponInCell(playerId, weapon, fists) ? fists : -1;
    }
    const int32_t empty = inventory->FindIndexOfEmptyWeapon();
    if (empty >= 0 && !inventory->HasAnyWeapon()) { // players without a weapon draw it at once
        return _cells.PutWeaponToCell(playerId, weapon, empty) ? empty : -1;
    }
    // The slot is written directly instead of through _cells, so this branch has to create the
    // item instance and announce the change itself. The weapon isn't drawn here, which leaves the
    // change of weapons to the player, as ChangeWeaponStep requires.
    if (empty >= 0) {
        _factory.Create(weapon);
        inventory->Weapons[static_cast<size_t>(empty)] = weapon;
        _bus.Fire(inventory::InventoryChangedSignal{playerId, weapon.TargetItemId, 0, 1});
    }
    return empty;
}

void TutorialLootController::OnStepChanged(const TutorialStepChangeSignal& signal) {
    using enum ETutorialStep;
    for (const auto& [step, weapon] : {std::pair(TakeFirstWeaponStep, Katana), {TakeSecondWeapon, Fx200}}) {
        if (signal.NewStep == step) {
            _loot.Spawn(_ids.GetEntityId(), weapon, PositionOf(weapon), {}, false);
        }
    }
}

core::Vector3 TutorialLootController::PositionOf(const inventory::ItemId& weapon) const {
    // The first point that lists the weapon wins. Its spawn chance plays no part, because the step
    // can't be completed without the weapon.
    for (const game::ItemLootPointData& point : _map.GetContextConfigData()->ItemLootPointDatas) {
        const auto& items = point.ItemSpawnChances;
        if (std::ranges::find(items, weapon, &game::ItemSpawnChance::ItemId) != items.end()) {
            return point.Position;
        }
    }
    constexpr float Before = 2; // metres in front of the player
    const core::EntityId self = _localPlayer.EntityId();
    // The local player must already have a transform and a body at this point.
    return _entities.Get<physics::PhysTransform>(self)->Position() +
           GetLookDirection(*_entities.Get<players::Body>(self)) * Before;
}

void TutorialAmmunitionFiller::OnWeaponReloaded(const weapons::WeaponReloadedSignal& signal) {
    if (signal.Weapon) {
        _weapons.TryAddAmmoInStorage(signal.PlayerId, *signal.Weapon, RefillAmount, false);
    }
}

void TutorialBuffApplicator::OnStepChanged(const TutorialStepChangeSignal& signal) {
    if (signal.TutorialStarted()) {
        constexpr float MinHealth = 35;
        _characters.AddBuff(_localPlayer.EntityId(), std::make_shared<players::MinimumHealthBuff>(MinHealth));
        SetDamage(1.25f);
        // Only characters that exist at this moment get the reduction, so the enemies must be in
        // the match before the tutorial starts.
        for (const auto& [id, character] : _entities.All<players::Character>()) {
            if (!_localPlayer.IsLocal(id)) {
                constexpr float ReducedDamage = 0.2f;
                _characters.AddBuff(id, std::make_shared<players::DamageBuff>(ReducedDamage));
            }
        }
    } else if (signal.NewStep == ETutorialStep::ShootingTargetStep) {
        SetDamage(1.4f);
    } else if (signal.NewStep == ETutorialStep::KeepGoingStep) {
        SetDamage({});
    }
}

// Removes the previous buff before adding the next, so that the two never add up: when
// ShootingTargetStep begins, 1.4 takes the place of 1.25. The buff is kept in _buff because
// RemoveBuff is given the same object that was added. Passing nullopt just removes it.
void TutorialBuffApplicator::SetDamage(std::optional<float> multiplier) {
    if (const auto old = std::exchange(_buff, nullptr)) {
        _characters.RemoveBuff(_localPlayer.EntityId(), old);
    }
    if (multiplier) {
        _buff = std::make_shared<players::DamageBuff>(*multiplier);
        _characters.AddBuff(_localPlayer.EntityId(), _buff);
    }
}

void TutorialRules::Initialize() {
    using enum players::EInputCommand;
    _spawnPoints.SetShufflePoints(false); // each enemy has its own place
    _damage.MaxResist = 2;
    _quickAttack.Disable();
    // QuickAttack is blocked as a command too, in addition to the controller disabled above.
    // Movement isn't set here, because OnStepChanged switches it with the steps.
    for (const auto command : {Jump, QuickAttack, UseActiveAbility, UseConsumable, ThrowWeaponAway, PickUpFists}) {
        _controls.Allow(command, false);
    }
    _controls.CanFly = false;
}

} // namespace battle
