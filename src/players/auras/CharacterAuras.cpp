/*
 * Updates the lasting effects on a character: regeneration, protection after spawning, death
 * insurance and berserk. The regeneration auras change health and stamina directly, in whole
 * points, while the others work through buffs, which they take back when a timer ends or in
 * OnRemove. Where an aura has an Init, OnInitialize must come first, because Init already uses the
 * target and the character. The spawn and berserk auras end themselves by asking the applicator to
 * remove them.
 */
#include "players/auras/CharacterAuras.h"

#include <algorithm>
#include <cmath>

namespace players {

namespace {

/// Removes the whole points from an accumulated value and returns them.
float TakePoints(float& accumulated) {
    // The fraction stays behind for later frames: 2.75 returns 2 and leaves 0.75. Without that,
    // gains of less than a point per frame would be lost.
    const float points = std::floor(accumulated);
    accumulated -= points;
    return points;
}

} // namespace

void HealthRegenerationAura::OnRefresh(float deltaTime) {
    // At 4 health per second and frames of 0.125 seconds, each frame adds 0.5, so every second
    // frame heals one point.
    _accumulatedHealth += Character().CurrentModel.HealthRegeneration * deltaTime;
    if (const float points = TakePoints(_accumulatedHealth); points > 0) {
        _characterController.AddHealth(Target(), points);
    }
}

void StaminaRegenerationAura::OnRefresh(float deltaTime) {
    constexpr float OverdriveSeconds = 4;
    // Stamina counts as being spent if it has dropped by at least this much since the last frame. The limit is lower
    // for short frames, in which a jetpack uses little stamina.
    const float spent = std::min(0.1f, 6 * deltaTime);
    constexpr float Empty = 0.05f;

    // The timer keeps falling below zero in normal play. Only a positive value means that
    // regeneration is paused, so it never has to be stopped.
    _overdriveTimer -= deltaTime;
    if (_overdriveTimer > 0) {
        return;
    }
    // The pause has just ended. Clearing the flag makes sure that this single point is given once
    // per pause.
    if (IsOverdrive) {
        _characterController.AddStamina(Target(), 1);
        IsOverdrive = false;
    }
    // In a frame of 0.01 seconds the limit is 0.06, so a drop of 0.05 still allows regeneration.
    // From about 0.017 seconds upwards the limit is 0.1. Rising stamina gives a negative
    // difference and passes too.
    if (_previousStamina - Character().Stamina < spent) {
        _accumulatedStamina += Character().CurrentModel.StaminaRegeneration * deltaTime;
    }
    // Stored before the points below are added. It isn't updated during the pause, so the first
    // frame afterwards compares with the value from before it.
    _previousStamina = Character().Stamina;
    if (const float points = TakePoints(_accumulatedStamina); points > 0) {
        _characterController.AddStamina(Target(), points);
    }
    if (Character().Stamina < Empty) {
        _overdriveTimer = OverdriveSeconds;
        IsOverdrive = true;
    }
}

InvulnerabilityOnSpawnAura::InvulnerabilityOnSpawnAura(IPlayerBus& bus, ICharacterController& characterController,
                                                       const inventory::IPassiveAbilityItemsDatabase& passiveAbilities,
                                                       IAuraApplicator& auraApplicator)
    : Extends("InvulnerabilityOnSpawn", bus, characterController), _auraApplicator(auraApplicator) {
    static const inventory::AbilityId Ability("Passive.InvulnerabilityOnSpawn");
    const inventory::PassiveAbilityItem* row = passiveAbilities.GetPassiveAbility(Ability, 1);
    if (!row) {
        core::Logger::LogError("There is no passive ability {0} at level 1: players won't be protected after spawning.",
                               Ability);
    }
    // Without a row the buff lasts 0 seconds, so it times out in its first refresh and the aura
    // then removes itself as usual.
    _buff =
        std::make_shared<InvulnerabilityBuff>(row ? row->GetParameter(ECharacterParameter::InvulnerabilityTime) : 0);
}

void InvulnerabilityOnSpawnAura::OnAdd() {
    AddBuff(_buff);
    // The timer ignores a buff that hasn't been started, so without this call the protection would
    // not end. A new buff has its full time, so no Reset is needed.
    _buff->Start();
}

void InvulnerabilityOnSpawnAura::OnRefresh(float deltaTime) {
    CheckTimedBuff(deltaTime, _buff);
    if (_buff->TimedOut) {
        _auraApplicator.Remove<InvulnerabilityOnSpawnAura>(Target());
    }
}

// Each part is created only if its flag is set, and the other methods check which parts exist.
// Resistance is left to OnRefresh, because it depends on the current health.
void DeathInsuranceAura::Init(const inventory::DeathInsuranceEntry& entry) {
    _entry = entry;
    if (entry.InvulnerabilityBuffEnabled) {
        _invulnerability.emplace(Character(), *this,
                                 std::make_shared<InvulnerabilityBuff>(entry.InvulnerabilityBuffDuration),
                                 entry.InvulnerabilityBuffMinHealth, _characterController);
    }
    if (entry.DeadlyAttackProtectionEnabled) {
        _deadlyAttackProtectionBuff =
            std::make_shared<DeadlyAttackProtectionBuff>(entry.DeadlyAttackProtectionHealthPercent);
        AddBuff(_deadlyAttackProtectionBuff);
    }
    if (entry.RegenerationBuffEnabled) {
        _regeneration.emplace(Target(), RegenerationModelBuilder::Build(entry), Character(), _characterController);
    }
}

void DeathInsuranceAura::OnRefresh(float deltaTime) {
    if (_regeneration) {
        _regeneration->OnRefresh(deltaTime);
    }
    if (_entry.ResistanceBuffEnabled) {
        UpdateResistance();
    }
    if (_invulnerability) {
        _invulnerability->OnRefresh(deltaTime);
    }
}

void DeathInsuranceAura::UpdateResistance() {
    // Compares whole points, so a drop from 80.9 to 80.1 keeps the current buff. Replacing a buff
    // sends signals for the removal and the addition, which could otherwise happen in every frame.
    const int32_t level = static_cast<int32_t>(Character().Health);
    if (level == _lastHealthLevel) {
        return;
    }
    _lastHealthLevel = level;
    const float lost = 1 - GetHealthPercent(Character());
    // Grows by one step per percent of health lost. With a minimum of 0.1, a step of 0.005 and a
    // maximum of 0.5, health at 60% gives 0.1 + 40 * 0.005 = 0.3, and the buff gets a factor of
    // 1.3.
    const float resistance =
        std::min(_entry.ResistanceBuffMinValue + lost * _entry.ResistanceBuffStep * 100, _entry.ResistanceBuffMaxValue);
    ReplaceBuff(_resistanceBuff, std::make_shared<ResistanceBuff>(resistance + 1));
}

void DeathInsuranceAura::OnRemove() {
    if (_invulnerability) {
        _invulnerability->OnRemove();
    }
    if (_regeneration) {
        _regeneration->RemoveBuff();
    }
    // This buff and the next are null if their part was never used, which RemoveBuff accepts.
    RemoveBuff(_deadlyAttackProtectionBuff);
    RemoveBuff(_resistanceBuff);
}

void DeathInsuranceAura::OnDamageApplied(const PlayerDamageSignal& signal) {
    // Signals about all players are passed on unfiltered, so picking out the relevant ones is left
    // to the regeneration object.
    if (_regeneration) {
        _regeneration->OnDamageApplied(signal);
    }
}

void BerserkAura::Init(const inventory::BerserkAbility& ability) {
    // Health is read once, so the strength of the buffs is fixed here and doesn't follow later
    // changes.
    const float health = GetHealthPercent(Character());
    const auto modifier = [&](float factor) {
        // The bonus is full at or below the low level and shrinks as health rises above it. With a
        // level of 0.3 and a factor of 1.5, health of 0.8 gives 0.5 * 0.5 + 1 = 1.25, and full
        // health gives 1.15.
        return health <= ability.LowHealthLevel ? factor : (factor - 1) * (ability.LowHealthLevel + 1 - health) + 1;
    };
    _buffs = {std::make_shared<ResistanceBuff>(modifier(ability.ResistanceMult)),
              std::make_shared<SpeedBuff>(modifier(ability.MovementSpeedMult)),
              std::make_shared<ReloadSpeedBuff>(modifier(ability.ReloadSpeedMult))};
    for (const std::shared_ptr<IBuff>& buff : _buffs) {
        AddBuff(buff);
    }
}

void BerserkAura::OnRefresh(float) {
    // The aura has no timer of its own; it polls the ability's state and ends when that is no
    // longer active.
    if (_abilities.GetAbilityState(Target()) != inventory::EAbilityState::Active) {
        _auraApplicator.Remove<BerserkAura>(Target());
    }
}

void BerserkAura::OnRemove() {
    // Buffs are compared by identity, so these must be the same objects that Init added.
    for (const std::shared_ptr<IBuff>& buff : _buffs) {
        RemoveBuff(buff);
    }
}

void PlayerAuraFiller::OnAdded(const PlayerAddedSignal& signal) {
    _auraApplicator.Apply<StaminaRegenerationAura>(signal.Player.EntityId);
    _auraApplicator.Apply<HealthRegenerationAura>(signal.Player.EntityId);
}

} // namespace players
