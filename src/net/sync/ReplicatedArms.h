#pragma once

#include "core/entities/EntitiesContext.h"
#include "inventory/ItemTables.h"
#include "net/protocol/MatchRecords.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Arms.h"
#include "weapons/Attacks.h"
#include "weapons/Consumables.h"
#include "weapons/Weapons.h"

#include <unordered_map>

namespace net {

/// Makes players hold, aim and reload weapons, attack and use consumables, as reported by the server. If a player's
/// arms are busy, drawing, aiming and reloading wait.
class ReplicatedArms final {
public:
    ReplicatedArms(core::EntitiesContext& entities, weapons::IPlayerArmsHelper& arms, weapons::IArmsFsm& states,
                   weapons::IAimingHelper& aiming, weapons::IAttackController& attacks,
                   weapons::IWeaponController& weapons, weapons::IConsumableController& consumables,
                   const inventory::IAttachmentIdConverter& attachments, players::IPlayerBus& bus)
        : _entities(entities),
          _arms(arms),
          _states(states),
          _aiming(aiming),
          _attacks(attacks),
          _weapons(weapons),
          _consumables(consumables),
          _attachments(attachments),
          _bus(bus) {}

    void Apply(core::EntityId playerId, const WeaponDtoS2C& record);
    void Apply(core::EntityId playerId, const ArmsContextDtoS2C& record);
    void Attack(core::EntityId playerId, bool isMelee);
    /// Remembers that the player has found ammunition. The find is announced when a record of their weapon shows more
    /// rounds than before. If the rounds are for their other weapon, this only happens once they draw it.
    void ExpectAmmo(core::EntityId playerId) { ++_ammoFinds[playerId]; }
    /// Performs actions that were delayed because the player's arms were busy.
    void ApplyDelayed(core::EntityId playerId) {
        SelectChosenWeapon(playerId);
        Aim(playerId);
        Reload(playerId);
    }
    void Forget(core::EntityId playerId) {
        _chosenWeapons.Remove(playerId);
        _toAim.Remove(playerId);
        _toReload.Remove(playerId);
        _ammoFinds.erase(playerId);
    }

private:
    /// Draws the reported weapon immediately: players who attack have already drawn it on the server.
    void FinishDrawing(core::EntityId playerId);
    void SelectChosenWeapon(core::EntityId playerId);
    /// Raises or lowers the player's weapon as last reported. A report may arrive before the previous one has taken
    /// effect.
    void Aim(core::EntityId playerId);
    void Reload(core::EntityId playerId);

    core::EntitiesContext& _entities;
    weapons::IPlayerArmsHelper& _arms;
    weapons::IArmsFsm& _states;
    weapons::IAimingHelper& _aiming;
    weapons::IAttackController& _attacks;
    weapons::IWeaponController& _weapons;
    weapons::IConsumableController& _consumables;
    const inventory::IAttachmentIdConverter& _attachments;
    players::IPlayerBus& _bus;
    core::Dictionary<core::EntityId, int32_t> _chosenWeapons; // ids as received from the server
    core::Dictionary<core::EntityId, bool> _toAim;            // whether the player aims on the server
    core::Dictionary<core::EntityId, bool> _toReload;         // whether the player still has to start reloading
    // Number of ammunition pick-ups that haven't been announced yet.
    std::unordered_map<core::EntityId, int32_t> _ammoFinds;
};

} // namespace net
