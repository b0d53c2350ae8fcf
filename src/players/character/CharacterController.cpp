/*
 * Changes the current values in a player's Character and reports the changes to the remote events
 * sender. Requests to change health, stamina or armour end in Add or Set, which bound the value
 * and then call Announce, while buffs are only queued on the character. When a player is enabled,
 * the models are refilled first and Init then takes the starting values from them.
 * PlayerCharacterFiller must have added the character before that, because the controller's lookup
 * throws without one.
 */
#include "players/character/CharacterController.h"

#include <cmath>

namespace players {

void CharacterController::OnPlayerEnable(const PlayerEnableSignal& signal) {
    const core::EntityId playerId = signal.Player.EntityId;
    Character& character = Get(playerId);
    // CopyTo overwrites all the stats, so it has to run before ApplyArmor or it would erase the
    // armour's changes. CurrentModel is filled here too, not just BaseModel, because Init reads
    // the maximums from it.
    for (CharacterModel* model : {&character.BaseModel, &character.CurrentModel}) {
        _models.First().CopyTo(*model);
        _armorApplicator.ApplyArmor(signal.Player.Id, *model);
    }
    character.IsModelReset = true;
    Init(playerId);
    Announce(playerId, character);
}

void CharacterController::Init(core::EntityId playerId) {
    Character& character = Get(playerId);
    character.Status = ECharacterStatus::Alive;
    character.HasLived = true;
    character.Health = character.CurrentModel.HealthMaximum;
    character.Stamina = character.CurrentModel.StaminaMaximum;
    character.Armor = character.CurrentModel.ArmorMaximum;
    character.DamageApplied.clear();
    character.DamageReceived.clear();
}

void CharacterController::AddBuff(core::EntityId playerId, std::shared_ptr<IBuff> buff) {
    Get(playerId).Buffs.Added.push_back(std::move(buff));
}

void CharacterController::RemoveBuff(core::EntityId playerId, std::shared_ptr<IBuff> buff) {
    Get(playerId).Buffs.Removed.push_back(std::move(buff));
}

void CharacterController::AddHealth(core::EntityId playerId, float value) {
    AddHealthDirect(playerId, value * Get(playerId).CurrentModel.HealthRestoreMultiplier);
}

void CharacterController::AddHealthDirect(core::EntityId playerId, float value) {
    Add(playerId, &Character::Health, &CharacterModel::HealthMaximum, value);
}

void CharacterController::SetHealth(core::EntityId playerId, float value) {
    Set(playerId, &Character::Health, value);
}

void CharacterController::AddStamina(core::EntityId playerId, float value) {
    Add(playerId, &Character::Stamina, &CharacterModel::StaminaMaximum, value);
}

void CharacterController::SetStamina(core::EntityId playerId, float value) {
    Set(playerId, &Character::Stamina, value);
}

void CharacterController::AddArmor(core::EntityId playerId, float value) {
    Add(playerId, &Character::Armor, &CharacterModel::ArmorMaximum, value);
}

void CharacterController::SetArmor(core::EntityId playerId, float value) {
    Set(playerId, &Character::Armor, value);
}

void CharacterController::AddAbilityCharge(core::EntityId playerId, float charge, bool updateNetComponent) {
    constexpr float MinGain = 0.01f;
    Character& character = Get(playerId);
    const float efficiency = character.CurrentModel.ChargeEfficiency;
    if (efficiency <= 0) {
        return;
    }
    // With an efficiency of 1.5, a charge of 10 and 90 already stored, the sum of 105 is cut to a
    // MaxCharge of 100.
    const float changed =
        std::min(std::max(efficiency * charge + character.AbilityCharge, 0.0f), character.CurrentModel.MaxCharge);
    // At full charge the bounded result equals the stored value, so further gains end here without
    // an announcement. A change of up to MinGain is dropped, not saved for the next call.
    if (std::abs(character.AbilityCharge - changed) <= MinGain) {
        return;
    }
    character.AbilityCharge = changed;
    if (updateNetComponent) {
        Announce(playerId, character);
    }
}

// The member pointers choose the value and its limit, so one function serves health, stamina and
// armour. With health 90 and a maximum of 100, an amount of 30 gives 100 and an amount of -120
// gives 0.
void CharacterController::Add(core::EntityId playerId, float Character::*value, float CharacterModel::*maximum,
                              float amount) {
    Character& character = Get(playerId);
    character.*value = std::min(std::max(character.*value + amount, 0.0f), character.CurrentModel.*maximum);
    Announce(playerId, character);
}

// There is no upper bound, so the value can exceed the maximum until the next Add, even one of 0,
// brings it back down.
void CharacterController::Set(core::EntityId playerId, float Character::*value, float amount) {
    Character& character = Get(playerId);
    character.*value = std::max(amount, 0.0f);
    Announce(playerId, character);
}

void CharacterController::Announce(core::EntityId playerId, Character& character) {
    // The sender is optional. Without one, characters still change, but nothing is announced.
    if (_remoteEventsSender) {
        _remoteEventsSender->OnUpdateCharacter(playerId, character);
    }
}

void PlayerCharacterFiller::OnAdded(const PlayerAddedSignal& signal) {
    auto character = std::make_shared<Character>();
    character->Team = signal.Profile.PlayerTeam;
    _characters.Add(signal.Player.EntityId, std::move(character));
}

void PlayerCharacterFiller::OnRemoved(const PlayerRemovedSignal& signal) {
    _characters.Remove(signal.Player.EntityId);
}

} // namespace players
