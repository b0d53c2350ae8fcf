#include "inventory/abilities/ActiveChargeCollector.h"

#include "players/registry/Players.h"

#include <cmath>

namespace inventory {

using players::Character;
using players::CharacterModel;

void ActiveChargeCollector::Update(float deltaTime) {
    GrantForRespawns();
    _timer -= deltaTime;
    if (_timer > 0) {
        return;
    }
    _timer += 1; // carries the excess time over to the next second
    for (auto [id, character] : _entities.All<Character>()) {
        if (character.AbilityCharge < character.CurrentModel.MaxCharge) {
            Grant(id, std::max(0.0f, character.CurrentModel.ChargePerSecond));
        }
    }
}

void ActiveChargeCollector::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    _respawned.push_back(signal.Player.EntityId);
}

void ActiveChargeCollector::GrantForRespawns() {
    for (const core::EntityId id : std::exchange(_respawned, {})) {
        if (const Character* character = _entities.TryGet<Character>(id)) {
            const bool isRespawn = std::exchange(_hasLived.GetOrAdd(id), true);
            Grant(id, isRespawn ? character->CurrentModel.ChargePerRespawn
                                : static_cast<float>(_settings.CommonSettings().StartingCharge));
        }
    }
}

void ActiveChargeCollector::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    const core::EntityId killer = signal.Killer.EntityId;
    const Character* character = _entities.TryGet<Character>(killer); // null if the killer has left the match
    if (character && signal.IsKill()) {
        Grant(killer, character->CurrentModel.ChargePerKill);
    }
}

void ActiveChargeCollector::OnDamageApplied(const players::PlayerDamageSignal& signal) {
    const players::DamageEntry& damage = signal.Damage;
    GrantForDamage(signal.TargetId, damage.Amount, _handledDamages, &CharacterModel::HandledDamagePerCharge);
    if (damage.Dealer != signal.TargetId) { // self-inflicted damage must not count twice
        GrantForDamage(damage.Dealer, damage.Amount, _inflictedDamages, &CharacterModel::InflictedDamagePerCharge);
    }
}

void ActiveChargeCollector::GrantForDamage(core::EntityId playerId, float damage, Carried& carried,
                                           float CharacterModel::*damagePerCharge) {
    const Character* character = _entities.TryGet<Character>(playerId);
    const float price = character ? character->CurrentModel.*damagePerCharge : 0;
    if (price <= 0) {
        return;
    }
    float& accumulated = carried.GetOrAdd(playerId);
    accumulated += damage;
    const float points = std::trunc(accumulated / price);
    accumulated -= price * points;
    Grant(playerId, points);
}

} // namespace inventory
