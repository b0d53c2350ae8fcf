#include "inventory/abilities/KineticAbilities.h"

#include "inventory/ItemsConst.h"
#include "players/auras/Buffs.h"
#include "weapons/Arms.h"
#include "weapons/Weapons.h"

namespace inventory {

using players::ECharacterCommand;
using players::ECharacterState;

void AKineticAbility::Switch(ECharacterCommand command, EAbilityState state) {
    _context.Request(command);
    _bus.Fire(AbilityStateChangedSignal{.OwnerId = _owner,
                                        .AbilityId = _id,
                                        .AbilityType = EAbilityType::Kinetic,
                                        .State = state,
                                        .Deactivation = state == EAbilityState::Ready});
}

JetpackKineticAbility::JetpackKineticAbility(core::EntityId owner, const AbilityItem& row,
                                             core::EntitiesContext& entities, players::IPlayerBus& bus,
                                             players::ICharacterController& characterController)
    : Extends(owner, ItemsConst::JetpackAbility, ECharacterState::JetpackFlying, entities, bus),
      _characterController(characterController),
      _staminaCost(row.GetParameter(players::ECharacterParameter::StaminaCost)) {}

void JetpackKineticAbility::Activate() {
    if (IsActive()) {
        return core::Logger::LogWarning("Ability '{0}' already active !", _id);
    }
    // Seconds of flight that the stamina must last for, so that players can't hover endlessly in short bursts.
    constexpr float MinSeconds = 1;
    if (_context.Character->Stamina < _staminaCost * MinSeconds) {
        return;
    }
    Switch(ECharacterCommand::StartJetpack, EAbilityState::Active);
}

void JetpackKineticAbility::Deactivate() {
    if (!IsInUse()) {
        return core::Logger::LogWarning("You are trying to deactivate an inactive ability '{0}' !", _id);
    }
    Switch(ECharacterCommand::StopJetpack, EAbilityState::Ready);
}

void JetpackKineticAbility::Update(float deltaTime) {
    constexpr float Epsilon = 0.001f;
    if (!IsActive()) {
        return;
    }
    _characterController.AddStamina(_owner, -_staminaCost * deltaTime);
    if (_context.Character->Stamina < Epsilon) {
        _context.Command = ECharacterCommand::StopJetpack;
    }
}

SprintKineticAbility::SprintKineticAbility(core::EntityId owner, const AbilityItem& row,
                                           core::EntitiesContext& entities, players::IPlayerBus& bus,
                                           players::ICharacterController& characterController,
                                           const players::CharacterInputSettings& settings,
                                           const core::ITimeStampProvider& clock, const ShieldAbilityHelper& shields)
    : Extends(owner, ItemsConst::SprintAbility, ECharacterState::Sprint, entities, bus),
      _entities(entities),
      _characterController(characterController),
      _settings(settings),
      _clock(clock),
      _shields(shields),
      _speed(row.GetParameter(players::ECharacterParameter::MovementSpeedMult)) {}

bool SprintKineticAbility::CanUse() const {
    constexpr float RestSeconds = 0.1f;
    const auto* weapon = _entities.TryGet<weapons::Weapon>(_owner);
    return !IsActive() && !_speedBuff && IsFastEnoughToSprint(_context, _settings, _speed) &&
           !(weapon && weapon->WasAiming) && _clock.Time() - _lastBusyTime >= RestSeconds &&
           !_shields.FindActiveShield(_owner);
}

void SprintKineticAbility::Activate() {
    if (CanUse()) {
        _speedBuff = std::make_shared<players::SpeedBuff>(_speed, 1.0f, 1.0f);
        _characterController.AddBuff(_owner, _speedBuff);
        Switch(ECharacterCommand::Sprint, EAbilityState::Active);
    }
}

void SprintKineticAbility::Deactivate() {
    if (_speedBuff) {
        RemoveBuff();
        Switch(ECharacterCommand::StopSprint, EAbilityState::Ready);
    }
}

bool SprintKineticAbility::AreHandsBusy() const {
    using enum weapons::EArmsState;
    const auto* arms = _entities.TryGet<weapons::ArmsContext>(_owner);
    const auto all = {Sheathing, Unsheathing, Attack, Reloading, Ability, UseConsumable};
    return arms && std::ranges::find(all, arms->CurrentState) != all.end();
}

void SprintKineticAbility::Update(float) {
    if (AreHandsBusy()) {
        _lastBusyTime = _clock.Time();
        if (_speedBuff) { // otherwise, StopSprint would overwrite other commands, such as the start of a flight
            _context.Request(ECharacterCommand::StopSprint);
        }
    }
    if (_speedBuff && !IsActive() && _context.Command != ECharacterCommand::Sprint) {
        RemoveBuff();
    }
}

std::shared_ptr<IKineticAbility> KineticAbilitiesFactory::CreateAbility(core::EntityId owner,
                                                                        const AbilityId& id) const {
    const AbilityItem* row = _items.GetAbility(id, 1);
    if (!row || !row->IsEnabled) {
        core::Logger::LogWarning("Ability type '{0}' is disabled in game !", id);
        return nullptr;
    }
    if (id == ItemsConst::JetpackAbility) {
        return std::make_shared<JetpackKineticAbility>(owner, *row, _entities, _bus, _characterController);
    }
    if (id == ItemsConst::SprintAbility) {
        return std::make_shared<SprintKineticAbility>(owner, *row, _entities, _bus, _characterController, _settings,
                                                      _clock, _shields);
    }
    core::Logger::LogWarning("Ability type '{0}' is not implemented !", id);
    return nullptr;
}

void KineticAbilitiesController::SelectAbility(core::EntityId playerId, const AbilityId& id) {
    const auto previous =
        std::exchange(_entities.Get<KineticAbilityComponent>(playerId)->Ability, _factory.CreateAbility(playerId, id));
    if (previous && previous->IsInUse()) { // without Deactivate, its effect would never end
        previous->Deactivate();            // last, because a listener may select another ability
    }
}

void KineticAbilitiesController::ActivateAbility(core::EntityId playerId) {
    const auto ability = Find(playerId);
    if (ability && IsAlive(players::GetCharacter(_entities, playerId))) {
        ability->Activate();
    }
}

void KineticAbilitiesController::DeactivateAbility(core::EntityId playerId) {
    if (const auto ability = Find(playerId)) {
        ability->Deactivate();
    }
}

bool KineticAbilitiesController::IsAbilityActive(core::EntityId playerId) const {
    const auto ability = Find(playerId);
    return ability && ability->IsActive();
}

bool KineticAbilitiesController::CanSprint(core::EntityId playerId) const {
    const auto ability = Find(playerId);
    const auto* sprint = dynamic_cast<const SprintKineticAbility*>(ability.get());
    return sprint && sprint->CanUse();
}

std::shared_ptr<IKineticAbility> KineticAbilitiesController::Find(core::EntityId playerId) const {
    const auto* component = _entities.TryGet<KineticAbilityComponent>(playerId);
    return component ? component->Ability : nullptr;
}

void KineticAbilitiesController::Update(float deltaTime) {
    for (const KineticAbilityComponent& component : _entities.Values<KineticAbilityComponent>()) {
        if (component.Ability) {
            component.Ability->Update(deltaTime);
        }
    }
}

} // namespace inventory
