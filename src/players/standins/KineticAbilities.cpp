/*
 * Turns ability requests into commands in the player's CharacterContext. Whether an ability is
 * active is read back from CurrentState, not remembered here. A sprint's speed buff is added on
 * activation, but removed in Update once the state is no longer Sprint, so it ends however the
 * sprint ended.
 */
#include "players/standins/KineticAbilities.h"

#include "players/auras/Buffs.h"

namespace players {

void KineticAbilitiesStandIn::SelectAbility(core::EntityId playerId, const inventory::AbilityId& id) {
    // Selecting anything other than "Jetpack" gives the player sprint again.
    _hasJetpack.Set(playerId, id.ToText() == "Jetpack");
}

void KineticAbilitiesStandIn::ActivateAbility(core::EntityId playerId) {
    constexpr float SprintSpeed = 1.25f;
    CharacterContext* context = _contexts.Get(playerId);
    if (!context || IsAbilityActive(playerId)) {
        return;
    }
    if (HasJetpack(playerId)) {
        context->Command = ECharacterCommand::StartJetpack;
    } else if (CanSprint(playerId)) {
        context->Command = ECharacterCommand::Sprint;
        const auto buff = std::make_shared<SpeedBuff>(SprintSpeed, 1.0f, 1.0f);
        _sprints.Add(playerId, buff);
        _characters.AddBuff(playerId, buff);
    }
}

void KineticAbilitiesStandIn::DeactivateAbility(core::EntityId playerId) {
    if (IsAbilityActive(playerId)) {
        _contexts.Get(playerId)->Command =
            HasJetpack(playerId) ? ECharacterCommand::StopJetpack : ECharacterCommand::StopSprint;
    }
}

bool KineticAbilitiesStandIn::IsAbilityActive(core::EntityId playerId) const {
    const CharacterContext* context = _contexts.Get(playerId);
    return context &&
           context->CurrentState == (HasJetpack(playerId) ? ECharacterState::JetpackFlying : ECharacterState::Sprint);
}

bool KineticAbilitiesStandIn::CanSprint(core::EntityId playerId) const {
    const CharacterContext* context = _contexts.Get(playerId);
    // The check of _sprints covers the time between the command and the change of state, when
    // IsAbilityActive is still false. Without it, activating twice would apply a second buff.
    return context && !HasJetpack(playerId) && !IsAbilityActive(playerId) && !_sprints.Has(playerId) &&
           IsFastEnoughToSprint(*context, _settings);
}

void KineticAbilitiesStandIn::Update(float) {
    // Collected first, because removing entries inside the loop would change the dictionary while
    // it is being iterated.
    std::vector<core::EntityId> ended;
    for (const auto& [id, buff] : _sprints) {
        const CharacterContext* context = _contexts.TryGet(id);
        if (!context || context->CurrentState != ECharacterState::Sprint) {
            ended.push_back(id);
        }
    }
    for (const core::EntityId id : ended) {
        const std::shared_ptr<IBuff> buff = *_sprints.Take(id);
        // If the player's context is gone, only the entry is dropped.
        if (_contexts.Has(id)) {
            _characters.RemoveBuff(id, buff);
        }
    }
}

} // namespace players
