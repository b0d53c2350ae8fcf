#include "net/sync/ReplicatedArms.h"

#include "inventory/InventorySignals.h"
#include "inventory/ItemsConst.h"
#include "net/sync/Conversions.h"

namespace net {

void ReplicatedArms::Attack(core::EntityId playerId, bool isMelee) {
    FinishDrawing(playerId);
    if (isMelee) {
        _attacks.AttackMelee(playerId);
    } else if (_entities.Get<weapons::Weapon>(playerId)->WeaponInstance) {
        _attacks.Attack(playerId, core::EntityId::Null);
    }
}

void ReplicatedArms::FinishDrawing(core::EntityId playerId) {
    const auto hands = _entities.Get<weapons::Weapon>(playerId);
    const auto inventory = _entities.Get<inventory::PlayerInventory>(playerId);
    if (hands && inventory && inventory->HasWeapon(hands->NextWeaponId) && _arms.IsWeaponSelectionState(playerId) &&
        hands->WeaponInstance != hands->NextWeaponInstance) {
        _weapons.SetWeapon(playerId, inventory::ItemInstanceId(hands->NextWeaponId));
    }
}

void ReplicatedArms::SelectChosenWeapon(core::EntityId playerId) {
    const auto weapon = _entities.Get<weapons::Weapon>(playerId);
    const auto inventory = _entities.Get<inventory::PlayerInventory>(playerId);
    const int32_t* chosen = _chosenWeapons.Find(playerId);
    if (!weapon || !inventory || !chosen || weapon->NextWeaponId.Id == *chosen) {
        return;
    }
    const auto found = std::ranges::find(inventory->Weapons, *chosen, &inventory::ItemInstanceId::Id);
    if (found != inventory->Weapons.end()) {
        _arms.TryToSelectWeapon(playerId, inventory::ItemInstanceId(*found));
    }
}

void ReplicatedArms::Aim(core::EntityId playerId) {
    const bool* isAiming = _toAim.Find(playerId);
    const auto* weapon = _entities.TryGet<weapons::Weapon>(playerId);
    if (!isAiming || !weapon || weapon->WasAiming == *isAiming) {
        return;
    }
    if (!*isAiming) {
        _aiming.StopAiming(playerId);
    } else if (_arms.CanAim(playerId)) {
        _arms.ChangeAiming(playerId);
    }
}

void ReplicatedArms::Reload(core::EntityId playerId) {
    bool* isDue = _toReload.Find(playerId);
    if (isDue && *isDue && !_arms.IsWeaponSelectionState(playerId)) {
        *isDue = false;
        if (!_arms.IsReloadingState(playerId)) {
            _arms.StartReload(playerId);
        }
    }
}

void ReplicatedArms::Apply(core::EntityId playerId, const WeaponDtoS2C& record) {
    const auto weapon = _entities.GetShared<weapons::Weapon>(playerId);
    const auto inventory = _entities.GetShared<inventory::PlayerInventory>(playerId);
    if (!weapon || !inventory) {
        return;
    }
    _chosenWeapons.Set(playerId, record.NextWeaponId);
    SelectChosenWeapon(playerId);
    const auto next = weapon->NextWeaponInstance;
    const bool isExpected = next && next->TargetInstanceId.Id == record.NextWeaponId;
    if (isExpected && next != weapon->WeaponInstance) { // the weapon hasn't been drawn yet
        next->Attachments = _attachments.ToIdsArray(record.Attachments.value_or(std::vector<uint16_t>()));
    }
    _toAim.Set(playerId, record.WasAiming);
    Aim(playerId);
    // On their own screen, players draw a weapon earlier. Only then does its magazine get the size that its attachments
    // give it.
    const bool isDrawnThere = next && record.WeaponSlotIndex == inventory->FindIndexOfWeapon(next->TargetInstanceId);
    if (isExpected && (next != weapon->WeaponInstance || isDrawnThere)) {
        const int32_t found = record.MagazineStorage - next->MagazineStorage;
        next->UpgradeLevel = record.UpgradeLevel;
        next->MagazineAmount = record.MagazineAmount;
        next->MagazineMax = record.MagazineMax;
        next->MagazineStorage = record.MagazineStorage;
        const int32_t finds = found > 0 ? std::exchange(_ammoFinds[playerId], 0) : 0;
        for (int32_t i = 0; i < finds; ++i) {
            // An equal share, because the record only contains the sum.
            const int32_t rounds = found * (i + 1) / finds - found * i / finds;
            _bus.Fire(inventory::ItemLootPickUpSignal{playerId, playerId, inventory::ItemsConst::UniversalAmmunition,
                                                      inventory::EItemType::Ammunition, rounds});
        }
    }
}

void ReplicatedArms::Apply(core::EntityId playerId, const ArmsContextDtoS2C& record) {
    using enum weapons::EArmsState;
    const auto arms = _entities.Get<weapons::ArmsContext>(playerId);
    const auto received = static_cast<weapons::EArmsState>(record.CurrentState);
    if (!arms) {
        return;
    }
    _toReload.Set(playerId, received == Reloading);
    Reload(playerId);
    if (received == Attack) {
        if (arms->CurrentState == Reloading) {
            // The shot has interrupted the reload. Here, the magazine may already be empty again.
            _states.Switch(*arms, Armed);
        }
        _arms.Attack(playerId, false);
    }
    // Players sheathe their weapon not only to draw another one, but also before they use a consumable.
    if (received == Sheathing && !_arms.IsWeaponSelectionState(playerId)) {
        arms->Request(weapons::EArmsCommand::Sheath);
    }
    _consumables.UseConsumable_Network(playerId, received == UseConsumable);
}

} // namespace net
