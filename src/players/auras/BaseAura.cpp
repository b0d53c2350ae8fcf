/*
 * Implements what auras share: they remember their target, pass buffs to the character controller
 * and report on the player bus whether their effect is active. OnInitialize has to run first,
 * since the target comes from it. The timed buff controller lets the aura check the timer, so an
 * expired buff leaves by the same path, and with the same signal, as any other.
 */
#include "players/auras/BaseAura.h"

namespace players {

void ABaseAura::OnInitialize(const AuraCore& core, players::Character& character) {
    _core = core;
    _character = &character;
}

void ABaseAura::AddBuff(const std::shared_ptr<IBuff>& buff) {
    _characterController.AddBuff(Target(), buff);
    NotifyState(true);
}

void ABaseAura::RemoveBuff(const std::shared_ptr<IBuff>& buff) {
    if (buff) {
        _characterController.RemoveBuff(Target(), buff);
    }
    NotifyState(false);
}

void ABaseAura::NotifyState(bool isActive) {
    _bus.Fire(AuraStateChangeSignal{.Target = Target(), .AuraId = _id, .IsActive = isActive});
}

void ABaseAura::CheckTimedBuff(float deltaTime, const std::shared_ptr<ATimedBuff>& buff) {
    buff->Refresh(deltaTime);
    // Stop clears Enabled, so later calls skip this branch and the buff is removed once per start.
    if (buff->Enabled && buff->TimedOut) {
        RemoveBuff(buff);
        buff->Stop();
    }
}

void ABasePassiveAbilityAura::OnInitialize(const AuraCore& core, players::Character& character,
                                           const inventory::PassiveAbilityItem& abilityItem) {
    ABaseAura::OnInitialize(core, character);
    _abilityItem = abilityItem;
}

std::string ABasePassiveAbilityAura::ToText() const {
    return ABaseAura::ToText() + ", level:" + core::ToText(_abilityItem.Level);
}

void TimedBuffController::OnRefresh(float deltaTime) {
    const float health = GetHealthPercent(_character);
    if (_buffApplied) {
        _aura.CheckTimedBuff(deltaTime, _buff);
        _buffApplied = !(_buff->TimedOut && health > _lowHealthLevel);
    } else if (health <= _lowHealthLevel) {
        _characterController.AddBuff(_aura.Core().Target, _buff);
        // Reset clears TimedOut from the previous use. Without it, a restarted buff would be
        // removed again in the next refresh.
        _buff->Reset();
        _buff->Start();
        _buffApplied = true;
    }
}

} // namespace players
