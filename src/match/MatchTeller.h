#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "inventory/Loot.h"
#include "match/RemoteEventsSender.h"
#include "players/character/Character.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/WeaponSignals.h"

namespace match {

/// Tells other devices and recordings what players do, at once, and of each character that has changed, once and at the
/// end of the frame: half a death would look like a return.
class MatchTeller final : public core::Implements<weapons::IWeaponAttackListener, players::IPlayerDamageListener,
                                                  inventory::IItemLootPickUpSignalListener, core::ILateUpdatable> {
public:
    MatchTeller(const players::ICharacterDatabase& characters, const core::ITimeStampProvider& clock,
                IRemoteEventsSender* remote)
        : _characters(characters), _clock(clock), _remote(remote) {}

    void OnWeaponAttack(const weapons::WeaponAttackSignal& signal) override;
    void OnPlayerDamage(const players::PlayerDamageSignal& signal) override;
    void OnItemLootPickUp(const inventory::ItemLootPickUpSignal& signal) override;
    void LateUpdate(float deltaTime) override;

private:
    /// What others know of a character.
    struct Told {
        float Health = 0;
        float Armor = 0;
        float AbilityCharge = 0;
        bool IsDead = true;
        bool IsRespawnActive = false;
        bool operator==(const Told&) const = default;
    };

    void Tell(core::EntityId player, ECommand command, const CommandPayload& data);

    const players::ICharacterDatabase& _characters;
    const core::ITimeStampProvider& _clock;
    IRemoteEventsSender* _remote;
    int32_t _commands = 0; // so far
    core::Dictionary<core::EntityId, Told> _told;
};

} // namespace match
