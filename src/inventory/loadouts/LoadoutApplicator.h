/*
 * Reacts to players joining and spawning by handing the parts of their loadouts to the controllers
 * in charge of them. The class keeps no data about players: each handler looks up the loadout by
 * the player's id. The player's info must therefore be in the database before either signal
 * arrives.
 */
#pragma once

#include "inventory/AbilityControllers.h"
#include "match/CommonSettings.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/Consumables.h"
#include "weapons/Weapons.h"

namespace inventory {

/// Gives players the abilities and the consumable from their loadouts when they join, and upgrades their weapons on
/// every spawn.
class LoadoutApplicator final : public core::Implements<players::IPlayerAddedListener, players::IPlayerEnableListener> {
public:
    LoadoutApplicator(const players::IPlayersInfoDatabase& infos, const match::ICommonSettingsHelper& mode,
                      IActiveAbilitiesController* activeAbilities, IPassiveAbilitiesController& passiveAbilities,
                      IKineticAbilitiesController& kineticAbilities, weapons::IConsumableLoadoutApplicator& consumables,
                      const weapons::IPlayerWeaponHelper& weapons)
        : _infos(infos),
          _mode(mode),
          _activeAbilities(activeAbilities),
          _passiveAbilities(passiveAbilities),
          _kineticAbilities(kineticAbilities),
          _consumables(consumables),
          _weapons(weapons) {}

    // Uses two ids: the player's own id finds the loadout, and the entity id tells the controllers
    // who receives the abilities.
    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override;
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;

private:
    const players::IPlayersInfoDatabase& _infos;
    const match::ICommonSettingsHelper& _mode;
    // May be null, in which case active abilities are skipped and the rest of the loadout still
    // applies.
    IActiveAbilitiesController* _activeAbilities;
    IPassiveAbilitiesController& _passiveAbilities;
    IKineticAbilitiesController& _kineticAbilities;
    weapons::IConsumableLoadoutApplicator& _consumables;
    // Const only restricts the helper: the weapons it returns can be changed, and OnPlayerEnable
    // writes their upgrade levels.
    const weapons::IPlayerWeaponHelper& _weapons;
};

} // namespace inventory
