#pragma once

#include "core/entities/EntitiesContext.h"
#include "inventory/ItemTables.h"
#include "net/protocol/MatchRecords.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Arms.h"
#include "weapons/Attacks.h"
#include "weapons/Consumables.h"
#include "weapons/Weapons.h"

namespace net {

/// Lets players hold, aim, reload and use what they were told to. Hands that are busy when it is told do it later.
class ReplicatedArms final {
public:
    ReplicatedArms(core::EntitiesContext& entities, weapons::IPlayerArmsHelper& arms, weapons::IAimingHelper& aiming,
                   weapons::IAttackController& attacks, weapons::IWeaponController& weapons,
                   weapons::IConsumableController& consumables, const inventory::IAttachmentIdConverter& attachments,
                   players::IPlayerBus& bus)
        : _entities(entities),
          _arms(arms),
          _aiming(aiming),
          _attacks(attacks),
          _weapons(weapons),
          _consumables(consumables),
          _attachments(attachments),
          _bus(bus) {}

    void Apply(core::EntityId playerId, const WeaponDtoS2C& record);
    void Apply(core::EntityId playerId, const ArmsContextDtoS2C& record);
    void Attack(core::EntityId playerId, bool isMelee);
    /// The player has found rounds: the next record of the weapon says how many.
    void ExpectRounds(core::EntityId playerId) { _finderOfRounds = playerId; }
    /// Does what had to wait until the player's hands were told.
    void CatchUp(core::EntityId playerId) {
        SelectChosenWeapon(playerId);
        Reload(playerId);
    }
    void Forget(core::EntityId playerId) {
        _chosenWeapons.Remove(playerId);
        _toReload.Remove(playerId);
    }

private:
    /// Who attacks has drawn the weapon that is told, however far the hands have come here.
    void FinishDrawing(core::EntityId playerId);
    void SelectChosenWeapon(core::EntityId playerId);
    void Reload(core::EntityId playerId);

    core::EntitiesContext& _entities;
    weapons::IPlayerArmsHelper& _arms;
    weapons::IAimingHelper& _aiming;
    weapons::IAttackController& _attacks;
    weapons::IWeaponController& _weapons;
    weapons::IConsumableController& _consumables;
    const inventory::IAttachmentIdConverter& _attachments;
    players::IPlayerBus& _bus;
    core::Dictionary<core::EntityId, int32_t> _chosenWeapons; // as told
    core::Dictionary<core::EntityId, bool> _toReload;         // who were told to, and haven't begun
    core::EntityId _finderOfRounds;
};

} // namespace net
