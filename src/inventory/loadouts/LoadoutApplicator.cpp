/*
 * Applies a player's loadout in two steps: abilities and the consumable on joining, weapon upgrade
 * levels on each spawn. Both steps fetch the loadout anew by the player's id, so they share no
 * state.
 */
#include "inventory/loadouts/LoadoutApplicator.h"

#include "inventory/Inventory.h"

namespace inventory {

void LoadoutApplicator::OnPlayerAdded(const players::PlayerAddedSignal& signal) {
    // Camp skips abilities and the consumable, but OnPlayerEnable has no such check, so weapons
    // get their levels there too.
    if (_mode.CurrentGameMode() == game::EGameMode::Camp) {
        return;
    }
    const core::EntityId id = signal.Player.EntityId;
    const PlayerLoadoutInfo loadout = _infos.Get(signal.Player.Id).LoadoutInfo;
    if (_activeAbilities && loadout.ActiveAbility) {
        _activeAbilities->SelectAbility(id, *loadout.ActiveAbility);
    }
    // A slot can be unset or hold a null id, and both count as empty.
    for (const std::optional<AbilityData>& ability : {loadout.PassiveAbility1, loadout.PassiveAbility2}) {
        if (ability && !ability->AbilityId.IsNull()) {
            _passiveAbilities.AddAbility(id, *ability);
        }
    }
    if (!loadout.KineticAbility.IsNull()) {
        _kineticAbilities.SelectAbility(id, loadout.KineticAbility);
    }
    _consumables.Select(signal.Player);
}

void LoadoutApplicator::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    const PlayerLoadoutInfo loadout = _infos.Get(signal.Player.Id).LoadoutInfo;
    // The limit depends on the cell number alone, so empty cells are visited too, and the null
    // check skips them.
    for (int32_t cell = 0; PlayerInventory::HasWeaponWithIndex(cell); ++cell) {
        if (const auto weapon = _weapons.TryGetWeaponFromInventory(signal.Player.EntityId, cell)) {
            weapon->UpgradeLevel = loadout.GetWeaponUpgradeLevel(weapon->ItemId);
        }
    }
}

} // namespace inventory
