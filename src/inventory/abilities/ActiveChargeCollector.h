#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "match/CommonSettings.h"
#include "players/character/Character.h"
#include "players/signals/PlayerListeners.h"

namespace inventory {

/// Charges the abilities of all players: at their first spawn, over time, and for kills, respawns and damage dealt or
/// received. Only bound in simulated matches.
class ActiveChargeCollector final
    : public core::Implements<core::IUpdatable, players::IPlayerDeadListener, players::IPlayerDamageListener,
                              players::IPlayerEnableListener> {
public:
    ActiveChargeCollector(core::EntitiesContext& entities, const match::ICommonSettingsHelper& settings,
                          players::ICharacterController& characterController)
        : _entities(entities), _settings(settings), _characterController(characterController) {}

    void Update(float deltaTime) override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    void OnDamageApplied(const players::PlayerDamageSignal& signal) override;
    /// Grants the charge for this spawn in the next update, when the buffs for the new life have been applied.
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;

private:
    using Carried = core::Dictionary<core::EntityId, float>;

    void Grant(core::EntityId playerId, float charge) { _characterController.AddAbilityCharge(playerId, charge, true); }
    void GrantForRespawns();
    /// Grants one point of charge for every `damagePerCharge` points of damage. The rest is carried over to the next
    /// hit.
    void GrantForDamage(core::EntityId playerId, float damage, Carried& carried,
                        float players::CharacterModel::*damagePerCharge);

    core::EntitiesContext& _entities;
    const match::ICommonSettingsHelper& _settings;
    players::ICharacterController& _characterController;
    float _timer = 1; // seconds until the next regular charge
    std::vector<core::EntityId> _respawned;
    core::Dictionary<core::EntityId, bool> _hasLived;
    Carried _handledDamages;
    Carried _inflictedDamages;
};

} // namespace inventory
