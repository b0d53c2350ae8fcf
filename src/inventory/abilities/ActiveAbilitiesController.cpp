#include "inventory/abilities/ActiveAbilitiesController.h"

#include "inventory/ItemsConst.h"
#include "players/registry/Players.h"
#include "weapons/Arms.h"

#include <cmath>

namespace inventory {

ActiveAbilitiesController::ActiveAbilitiesController(core::EntitiesContext& entities, players::IPlayerBus& bus,
                                                     const core::List<IActiveAbilitySystem>& systems,
                                                     const IAbilityItemsDatabase& items,
                                                     players::ICharacterController& characterController,
                                                     match::IRemoteEventsSender* remoteEventsSender)
    : _entities(entities),
      _bus(bus),
      _items(items),
      _characterController(characterController),
      _remoteEventsSender(remoteEventsSender) {
    for (IActiveAbilitySystem& system : systems) {
        _systems.Add(system.Id(), &system);
    }
}

void ActiveAbilitiesController::SelectAbility(core::EntityId playerId, const AbilityData& choice) {
    if (!choice.AbilityId.IsNull() && choice.AbilityId != ItemsConst::GrenadeAbility) {
        GiveAbility(playerId, choice);
    }
}

void ActiveAbilitiesController::GiveAbility(core::EntityId playerId, const AbilityData& choice) {
    const AbilityItem* row = _items.GetAbility(choice.AbilityId, choice.Level);
    if (!row) {
        return core::Logger::LogError("Ability not found: {0}, Level = {1}", choice.AbilityId, choice.Level);
    }
    if (!row->IsEnabled) {
        return core::Logger::LogWarning("Ability type '{0}' is disabled in the game !", choice.AbilityId);
    }
    IActiveAbilitySystem* const* system = _systems.Find(choice.AbilityId);
    if (!system) {
        return core::Logger::LogError("Ability '{0}' is not an active one.", choice.AbilityId);
    }

    DeactivateAbility(playerId); // ends the old ability and notifies its listeners
    if (ActiveAbility* previous = _entities.TryGet<ActiveAbility>(playerId);
        previous && previous->State != EAbilityState::Ready) {
        EndEffect(playerId, *previous); // a listener has started the old ability again
    }
    RemoveComponents(playerId);
    const auto ability = std::make_shared<ActiveAbility>(ActiveAbility{.Id = choice.AbilityId, .AbilityItem = *row});
    ability->ActiveTime = GetActionTime(playerId, *ability);
    ability->CooldownTime = GetCooldownTime(playerId, *ability);
    ability->ChargeToActivate = IsBot(playerId) ? row->ChargeToActivateForBots : row->ChargeToActivate;
    _entities.Add(playerId, ability);
    (*system)->AddComponent(playerId);
    Announce(playerId);
}

void ActiveAbilitiesController::RemoveComponents(core::EntityId playerId) {
    if (const ActiveAbility* ability = _entities.TryGet<ActiveAbility>(playerId)) {
        SystemOf(*ability).RemoveComponent(playerId);
        _entities.Remove<ActiveAbility>(playerId);
    }
}

EAbilityState ActiveAbilitiesController::GetAbilityState(core::EntityId playerId) const {
    const ActiveAbility* ability = _entities.TryGet<ActiveAbility>(playerId);
    return ability ? ability->State : EAbilityState::Ready;
}

bool ActiveAbilitiesController::CanUseAbility(core::EntityId playerId) const {
    using enum weapons::EArmsState;
    const ActiveAbility* ability = _entities.TryGet<ActiveAbility>(playerId);
    if (!ability || ability->State != EAbilityState::Ready) {
        return ability && ability->State == EAbilityState::Active && ability->IsInterruptable();
    }
    const auto* arms = _entities.TryGet<weapons::ArmsContext>(playerId);
    const players::Character& character = players::GetCharacter(_entities, playerId);
    const bool areHandsBusy = arms && (arms->CurrentState == EmptyHands || arms->CurrentState == Sheathing ||
                                       arms->CurrentState == UseConsumable);
    return !IsDead(character) && !areHandsBusy && GetAbilityIsCharged(character);
}

void ActiveAbilitiesController::UseAbility(core::EntityId playerId) {
    ActiveAbility* ability = _entities.TryGet<ActiveAbility>(playerId);
    if (!ability) {
        return;
    }
    if (!CanUseAbility(playerId)) {
        Announce(playerId); // the player's own device may already have started it
    } else if (ability->State == EAbilityState::Active) {
        EnterCooldown(playerId, *ability);
    } else {
        const float charge = players::GetCharacter(_entities, playerId).CurrentModel.ChargeToActivate;
        _characterController.AddAbilityCharge(playerId, -charge, false);
        Begin(playerId, *ability, ability->AbilityItem.PreActionTime > 0);
    }
}

void ActiveAbilitiesController::SetAbilityState_Network(core::EntityId playerId, EAbilityState state,
                                                        float secondsLeft) {
    constexpr float MaxLead = 1; // seconds
    ActiveAbility* ability = _entities.TryGet<ActiveAbility>(playerId);
    if (!ability) {
        return;
    }
    // By how much the ability will be ready earlier on this device.
    const float lead = SecondsUntilReady(playerId, *ability, state, secondsLeft) -
                       SecondsUntilReady(playerId, *ability, ability->State, ability->StateTimer);
    if (0 <= lead && lead < MaxLead) {
        return;
    }
    if (ability->State != state) {
        EndEffect(playerId, *ability);
        if (state == EAbilityState::PreActive || state == EAbilityState::Active) {
            Begin(playerId, *ability, state == EAbilityState::PreActive);
        } else if (state == EAbilityState::Cooldown) {
            EnterCooldown(playerId, *ability);
        } else {
            EnterReady(playerId, *ability, true);
        }
        ability = _entities.TryGet<ActiveAbility>(playerId);
    }
    if (ability && ability->State == state) { // otherwise, a listener has changed it
        ability->StateTimer = secondsLeft;
    }
}

float ActiveAbilitiesController::SecondsUntilReady(core::EntityId playerId, const ActiveAbility& ability,
                                                   EAbilityState state, float secondsLeft) const {
    const float action = state == EAbilityState::PreActive ? GetActionTime(playerId, ability) : 0;
    const bool isBeforeCooldown = state == EAbilityState::PreActive || state == EAbilityState::Active;
    return secondsLeft + action + (isBeforeCooldown ? GetCooldownTime(playerId, ability) : 0);
}

void ActiveAbilitiesController::Begin(core::EntityId playerId, ActiveAbility& ability, bool hasWindUp) {
    SystemOf(ability).InitAbility(playerId, ability.AbilityItem);
    if (hasWindUp) {
        EnterPreActive(playerId, ability);
    } else {
        EnterActive(playerId, ability);
    }
}

void ActiveAbilitiesController::DeactivateAbility(core::EntityId playerId) {
    ActiveAbility* ability = _entities.TryGet<ActiveAbility>(playerId);
    if (ability && ability->State != EAbilityState::Ready) {
        EndEffect(playerId, *ability);
        EnterReady(playerId, *ability, true);
    }
}

void ActiveAbilitiesController::CooldownAbility(core::EntityId playerId) {
    ActiveAbility* ability = _entities.TryGet<ActiveAbility>(playerId);
    if (ability && (ability->State == EAbilityState::PreActive || ability->State == EAbilityState::Active)) {
        EnterCooldown(playerId, *ability);
    }
}

void ActiveAbilitiesController::CompleteCooldownForAbility(core::EntityId playerId) {
    ActiveAbility* ability = _entities.TryGet<ActiveAbility>(playerId);
    if (ability && ability->State == EAbilityState::Cooldown) {
        EnterReady(playerId, *ability, false);
    }
}

void ActiveAbilitiesController::ReduceCooldown(core::EntityId playerId, float multiplier) {
    ActiveAbility* ability = _entities.TryGet<ActiveAbility>(playerId);
    if (ability && ability->State == EAbilityState::Cooldown) {
        ability->StateTimer -= GetCooldownTime(playerId, *ability) * multiplier;
    }
}

float ActiveAbilitiesController::ModifyDamage(core::EntityId dealerId, core::EntityId targetId, float baseDamage,
                                              const core::Vector3& hitOrigin, EDamageType damageType) {
    AbilityHit hit{dealerId, targetId, baseDamage, hitOrigin, damageType};
    if (const IActiveAbilitySystem* defence = FindActiveSystem(targetId)) {
        hit.Damage = defence->ModifyTakenDamage(hit);
    }
    if (const IActiveAbilitySystem* attack = FindActiveSystem(dealerId)) {
        hit.Damage = attack->ModifyDealtDamage(hit);
    }
    return hit.Damage;
}

const IActiveAbilitySystem* ActiveAbilitiesController::FindActiveSystem(core::EntityId playerId) const {
    const ActiveAbility* ability = _entities.TryGet<ActiveAbility>(playerId);
    return ability && ability->State == EAbilityState::Active ? &SystemOf(*ability) : nullptr;
}

bool ActiveAbilitiesController::IsBot(core::EntityId playerId) const {
    const auto* player = _entities.TryGet<players::Player>(playerId);
    return player && player->Type == players::EPlayerType::Bot;
}

float ActiveAbilitiesController::GetActionTime(core::EntityId playerId, const ActiveAbility& ability) const {
    return ability.AbilityItem.ActionTime * players::GetCharacter(_entities, playerId).CurrentModel.AbilityEfficiency;
}

float ActiveAbilitiesController::GetCooldownTime(core::EntityId playerId, const ActiveAbility& ability) const {
    constexpr float Epsilon = 0.001f;
    const float multiplier = players::GetCharacter(_entities, playerId).CurrentModel.AbilityCooldownMultiplier;
    const AbilityItem& row = ability.AbilityItem;
    return (IsBot(playerId) ? row.CooldownForBots : row.Cooldown) * (std::abs(multiplier) < Epsilon ? 1 : multiplier);
}

void ActiveAbilitiesController::Update(float deltaTime) {
    _inUse.clear();
    for (const auto& [id, ability] : _entities.All<ActiveAbility>()) {
        if (ability.State != EAbilityState::Ready) {
            _inUse.push_back(id);
        }
    }
    for (const core::EntityId id : _inUse) {
        if (ActiveAbility* ability = _entities.TryGet<ActiveAbility>(id)) {
            Advance(id, *ability, deltaTime);
        }
    }
}

void ActiveAbilitiesController::Advance(core::EntityId playerId, ActiveAbility& ability, float deltaTime) {
    if (ability.State == EAbilityState::Ready) { // a listener has ended the ability during this update
        return;
    }
    ability.StateTimer -= deltaTime;
    const bool isOver = ability.StateTimer <= 0;
    if (ability.State == EAbilityState::Active && !isOver) {
        SystemOf(ability).OnUpdate(playerId, deltaTime);
    } else if (ability.State == EAbilityState::Active) {
        EnterCooldown(playerId, ability);
    } else if (ability.State == EAbilityState::PreActive && isOver) {
        EnterActive(playerId, ability);
    } else if (isOver) {
        EnterReady(playerId, ability, false);
    }
}

// The signal comes last in each of these functions, because a listener may end or replace the ability.

void ActiveAbilitiesController::EnterPreActive(core::EntityId playerId, ActiveAbility& ability) {
    ability.ActiveTime = ability.AbilityItem.PreActionTime;
    ability.Deactivated = false;
    Set(ability, EAbilityState::PreActive, ability.ActiveTime);
    SystemOf(ability).OnPreActivate(playerId);
    FireStateChange(playerId, EAbilityState::PreActive);
}

void ActiveAbilitiesController::EnterActive(core::EntityId playerId, ActiveAbility& ability) {
    ability.ActiveTime = GetActionTime(playerId, ability);
    ability.Deactivated = false;
    Set(ability, EAbilityState::Active, ability.ActiveTime);
    SystemOf(ability).OnActivate(playerId);
    FireStateChange(playerId, EAbilityState::Active);
}

void ActiveAbilitiesController::EnterCooldown(core::EntityId playerId, ActiveAbility& ability) {
    EndEffect(playerId, ability);
    ability.CooldownTime = GetCooldownTime(playerId, ability);
    Set(ability, EAbilityState::Cooldown, ability.CooldownTime);
    FireStateChange(playerId, EAbilityState::Cooldown);
}

void ActiveAbilitiesController::EnterReady(core::EntityId playerId, ActiveAbility& ability, bool byDeactivation) {
    Set(ability, EAbilityState::Ready, 0);
    FireStateChange(playerId, EAbilityState::Ready, byDeactivation);
}

void ActiveAbilitiesController::Set(ActiveAbility& ability, EAbilityState state, float seconds) {
    ability.State = state;
    ability.StateTimer = seconds;
}

void ActiveAbilitiesController::FireStateChange(core::EntityId playerId, EAbilityState state, bool byDeactivation) {
    Announce(playerId);
    const ActiveAbility* ability = _entities.TryGet<ActiveAbility>(playerId);
    if (!ability || ability->State != state) { // the effect has already changed the state
        return;
    }
    _bus.Fire(AbilityStateChangedSignal{.OwnerId = playerId,
                                        .AbilityId = ability->Id,
                                        .AbilityType = EAbilityType::Active,
                                        .State = state,
                                        .Deactivation = byDeactivation});
}

void ActiveAbilitiesController::EndEffect(core::EntityId playerId, ActiveAbility& ability) {
    if (!std::exchange(ability.Deactivated, true)) {
        SystemOf(ability).OnDeactivate(playerId);
    }
}

void ActiveAbilitiesController::Announce(core::EntityId playerId) {
    ActiveAbility* ability = _remoteEventsSender ? _entities.TryGet<ActiveAbility>(playerId) : nullptr;
    if (ability) {
        _remoteEventsSender->OnUpdateActiveAbility(playerId, *ability);
    }
}

void ActiveAbilitiesController::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    CooldownAbility(signal.Player.EntityId);
}

void ActiveAbilitiesController::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    const core::EntityId playerId = signal.Player.EntityId;
    if (const ActiveAbility* ability = _entities.TryGet<ActiveAbility>(playerId)) {
        players::GetCharacter(_entities, playerId).BaseModel.ChargeToActivate =
            static_cast<float>(ability->ChargeToActivate);
    }
}

void ActiveAbilitiesController::OnPlayerRemoved(const players::PlayerRemovedSignal& signal) {
    RemoveComponents(signal.Player.EntityId);
}

} // namespace inventory
