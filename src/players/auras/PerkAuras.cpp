/*
 * Implements the perks that need more than permanent buffs, and the slowdown while aiming. Most
 * buffs are created from the ability's row in OnInitialize, switched on and off by refreshes or
 * events, and taken off again in OnRemove. Removal needs the same buff object that was added, so
 * the auras keep shared pointers to them. Death, spawn and weapon events arrive for all players,
 * so their handlers compare the player with Target() first.
 */
#include "players/auras/PerkAuras.h"

namespace players {

using enum ECharacterParameter;
using inventory::EDamageType;
using inventory::PassiveAbilityItem;

void AerodynamicsAura::OnInitialize(const AuraCore& core, players::Character& character,
                                    const PassiveAbilityItem& row) {
    PerkAura::OnInitialize(core, character, row);
    // Of reads the stored _abilityItem rather than the row argument, so the base initialization
    // has to come first. Ballistic and contact damage share one factor.
    _resistance =
        std::make_shared<ResistanceBuff>(ResistanceBuff::Factors{{EDamageType::Explosive, Of(ExplosionResistanceMult)},
                                                                 {EDamageType::Energy, Of(EnergyResistanceMult)},
                                                                 {EDamageType::Ballistic, Of(ResistanceMult)},
                                                                 {EDamageType::Contact, Of(ResistanceMult)}});
}

// Bypasses the aura's own AddBuff and RemoveBuff, which would report a change of the aura's state whenever the kinetic
// ability starts or stops.
void AerodynamicsAura::OnRefresh(float) {
    // The ability's state is polled, and _isResistant remembers the last result, so the buff is
    // added or removed once per change instead of in each update.
    const bool isOn = _kineticAbilities.IsAbilityActive(Target());
    if (isOn && !_isResistant) {
        _characterController.AddBuff(Target(), _resistance);
    } else if (!isOn && _isResistant) {
        _characterController.RemoveBuff(Target(), _resistance);
    }
    _isResistant = isOn;
}

void AerodynamicsAura::OnRemove() {
    _characterController.RemoveBuff(Target(), _resistance);
}

void AssaultAura::OnPlayerDead(const PlayerDeadSignal& signal) {
    if (!signal.IsKillBy(Target())) {
        return;
    }
    // Without a current weapon only the refill is skipped; the cooldown and stamina rewards still
    // follow.
    if (const auto weapon = _weapons.GetWeapon(Target(), weapons::EWeaponRequest::Current, false)) {
        weapon->MagazineAmount = weapon->MagazineMax;
    }
    _abilities.CompleteCooldownForAbility(Target());
    _characterController.SetStamina(Target(), Character().CurrentModel.StaminaMaximum);
}

void BlasterAura::OnInitialize(const AuraCore& core, players::Character& character, const PassiveAbilityItem& row) {
    PerkAura::OnInitialize(core, character, row);
    _damage = std::make_shared<DamageBuff>(Of(DamageMult), DamageTypes{EDamageType::Explosive});
    _rewards->Init(core.Target, character, row);
}

void DurabilityAura::OnInitialize(const AuraCore& core, players::Character& character, const PassiveAbilityItem& row) {
    PerkAura::OnInitialize(core, character, row);
    static const inventory::AbilityId SpawnProtection("Passive.InvulnerabilityOnSpawn");
    const PassiveAbilityItem* base = _passiveAbilities.GetPassiveAbility(SpawnProtection, 1);
    // The perk extends the ordinary spawn protection: a base time of 3 and a perk time of 2 give
    // 5. If the base ability has no row, only the perk's time counts.
    _protection = std::make_shared<InvulnerabilityBuff>(Of(InvulnerabilityTime) +
                                                        (base ? base->GetParameter(InvulnerabilityTime) : 0));
}

void DurabilityAura::Boost() {
    // CurrentModel doesn't contain the health buff added below until the next rebuild, so the
    // bonus is added by hand: a maximum of 100 and a bonus of 25 give 125.
    _characterController.SetHealth(Target(), Of(Health) + Character().CurrentModel.HealthMaximum);
    if (_protection->Enabled) { // left over from the previous life
        RemoveBuff(_protection);
    }
    // The same buff object is used for each spawn, so its timer has to be rearmed before it is
    // added again.
    _protection->Reset();
    _protection->Start();
    AddBuff(_protection);
    ReplaceBuff(_health, std::make_shared<HealthBuff>(Of(Health)));
}

void DurabilityAura::OnPlayerEnable(const PlayerEnableSignal& signal) {
    if (signal.Player.EntityId == Target()) {
        Boost();
    }
}

// This perk's PerkAura base has no permanent buffs, so its OnRemove isn't needed. RageAura, whose
// base has some, must call it.
void DurabilityAura::OnRemove() {
    RemoveBuff(_health);
    RemoveBuff(_protection);
}

void RageAura::OnRefresh(float) {
    const int32_t level = static_cast<int32_t>(Character().Health);
    // Buffs are replaced only when health reaches another whole point, which avoids a model
    // rebuild in each update. The stored level starts at 0, so a character with at least one point
    // gets its buffs on the first refresh.
    if (level == std::exchange(_lastHealthLevel, level)) {
        return;
    }
    const float health = GetHealthPercent(Character());
    // The multiplier is 1 at full health and rises linearly. With a DamageMult of 0.4, a player at
    // 25% health gets 0.75 * 0.4 + 1 = 1.3.
    ReplaceBuff(_damage, std::make_shared<DamageBuff>((1 - health) * Of(DamageMult) + 1));
    const bool isLow = health <= Of(LowHealthLevel);
    // The pointer doubles as the on/off state, so the buff is added once on reaching the threshold
    // and removed once above it.
    if (isLow && !_incomingDamage) {
        constexpr float Unlimited = std::numeric_limits<float>::max();
        _incomingDamage = std::make_shared<IncomingDamageBuff>(Of(IncomingDamageMult), Unlimited);
        AddBuff(_incomingDamage);
    } else if (!isLow && _incomingDamage) {
        RemoveBuff(std::exchange(_incomingDamage, nullptr));
    }
}

void RageAura::OnRemove() {
    RemoveBuff(_damage);
    RemoveBuff(_incomingDamage);
    PerkAura::OnRemove();
}

void RecuperationAura::OnInitialize(const AuraCore& core, players::Character& character,
                                    const PassiveAbilityItem& row) {
    PerkAura::OnInitialize(core, character, row);
    // All levels of the ability use the regeneration steps of level 1.
    std::vector<RegenerationModel> models = _regenerationModelsBuilder.BuildFromPassiveAbility(1);
    // Without regeneration steps _regeneration stays empty, and the methods below do nothing.
    if (!models.empty()) {
        _regeneration.emplace(core.Target, std::move(models), character, _characterController);
    }
}

void RecuperationAura::OnRefresh(float deltaTime) {
    if (_regeneration) {
        _regeneration->OnRefresh(deltaTime);
    }
}

void RecuperationAura::OnRemove() {
    if (_regeneration) {
        _regeneration->RemoveBuff();
    }
}

void RecuperationAura::OnDamageApplied(const PlayerDamageSignal& signal) {
    if (_regeneration) {
        _regeneration->OnDamageApplied(signal);
    }
}

void ScrapperAura::OnInitialize(const AuraCore& core, players::Character& character, const PassiveAbilityItem& row) {
    PerkAura::OnInitialize(core, character, row);
    _resistance = std::make_shared<ResistanceBuff>(Of(ContactResistanceMult), EDamageType::Contact);
    _meleeBuff = std::make_shared<SpeedBuff>(Of(MeleeMovementSpeedMult));
    _gunBuff = std::make_shared<DamageBuff>(Of(ContextDamageMult), DamageTypes{EDamageType::Contact});
}

void ScrapperAura::OnAdd() {
    AddBuff(_resistance);
}

void ScrapperAura::OnRefresh(float) {
    // An empty _current means that the weapon has changed or the aura is new. Choosing the buff
    // here rather than in OnWeaponChanged means that the weapon is looked up in the next refresh,
    // not during the event.
    if (!_current) {
        _current = HoldsMeleeWeapon() ? _meleeBuff : _gunBuff;
        AddBuff(_current);
    }
}

bool ScrapperAura::HoldsMeleeWeapon() const {
    const auto weapons = _weapons.TryGetWeapons(Target(), false);
    // A player without any weapons data counts as melee, but one whose Current is empty gets the
    // gun buff.
    return !weapons || (weapons->Current && IsMeleeOrFists(weapons->Current.get()));
}

void ScrapperAura::OnWeaponChanged(const weapons::WeaponChangedSignal& signal) {
    if (signal.PlayerId == Target()) {
        RemoveWeaponBuff();
    }
}

void ScrapperAura::RemoveWeaponBuff() {
    // Both a weapon change and OnRemove end up here, possibly with no refresh in between, so there
    // may be nothing to remove.
    if (_current) {
        RemoveBuff(std::exchange(_current, nullptr));
    }
}

void ScrapperAura::OnRemove() {
    RemoveWeaponBuff();
    RemoveBuff(_resistance);
}

void SharpshooterAuraOnAimingApplicator::OnWeaponAiming(const weapons::WeaponAimingSignal& signal) {
    constexpr float SharpshooterDivisor = 1.5f;
    std::shared_ptr<IBuff>& buff = _aiming.GetOrAdd(signal.PlayerId);
    // The previous buff goes first in either case, so repeated signals with IsAiming set don't
    // stack slowdowns.
    if (buff) {
        _characterController.RemoveBuff(signal.PlayerId, std::exchange(buff, nullptr));
    }
    if (signal.IsAiming) {
        const bool isSharpshooter = _characterController.HasAura<SharpshooterAura>(signal.PlayerId);
        // A smaller multiplier means slower movement: a setting of 0.6 stays 0.6 for most players
        // and becomes 0.6 / 1.5 = 0.4 with the perk. The perk is checked only at this moment, so
        // gaining or losing it while aiming has no effect until the next signal.
        buff = std::make_shared<WeaponSpeedBuff>(_settings.MovementSpeedAimingMultiplier /
                                                 (isSharpshooter ? SharpshooterDivisor : 1));
        _characterController.AddBuff(signal.PlayerId, buff);
    }
}

} // namespace players
