#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "match/CommonSettings.h"
#include "players/character/Character.h"
#include "players/signals/PlayerListeners.h"

namespace inventory {

/// Charges the abilities of all players: with time, and for kills, returns and damage, given or taken. Only the
/// authority has it.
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
    /// The charge comes with the next update, when buffs have reached the new life.
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;

private:
    using Carried = core::Dictionary<core::EntityId, float>;

    void Grant(core::EntityId playerId, float charge) { _characterController.AddAbilityCharge(playerId, charge, true); }
    void GrantForReturns();
    /// A point for so much damage; what is left over counts with the next.
    void GrantForDamage(core::EntityId playerId, float damage, Carried& carried,
                        float players::CharacterModel::*damagePerCharge);

    core::EntitiesContext& _entities;
    const match::ICommonSettingsHelper& _settings;
    players::ICharacterController& _characterController;
    float _timer = 1; // seconds
    std::vector<core::EntityId> _returned;
    core::Dictionary<core::EntityId, bool> _hasLived;
    Carried _handledDamages;
    Carried _inflictedDamages;
};

} // namespace inventory
