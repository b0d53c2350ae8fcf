/*
 * Turns the properties of a held weapon into buffs on its holder. When the weapon changes,
 * WeaponAuraApplicator removes the auras of the old weapon and applies new ones, which look up the
 * weapon in the database and add their buffs. The attachments aura gets its buffs from
 * WeaponAttachmentsBuffsBuilder, which can also work out their effect on a default character
 * without any player.
 */
#include "weapons/auras/WeaponAuras.h"

#include "core/math/FloatExtension.h"
#include "inventory/Attachments.h"

namespace weapons {

using namespace players;

namespace {

/// Returns the buff for a parameter of an attachment, or null if attachments can't change this parameter.
std::shared_ptr<IBuff> MakeBuff(ECharacterParameter parameter, float value) {
    using enum ECharacterParameter;
    using enum inventory::EDamageType;
    switch (parameter) {
    case MovementSpeedMult:
        return std::make_shared<SpeedBuff>(value);
    case RangedPauseAfterFireMult:
        return std::make_shared<RangedPauseAfterFireBuff>(value);
    case ECharacterParameter::Armor:
        return std::make_shared<ArmorBuff>(value);
    case Health:
        return std::make_shared<HealthBuff>(value);
    case DamageMult:
        return std::make_shared<DamageBuff>(value);
    case RecoilMult:
        return std::make_shared<RecoilBuff>(value);
    case MeleePauseAfterFireMult:
        return std::make_shared<MeleePauseAfterFireBuff>(value);
    case WeaponDistanceMult:
        return std::make_shared<WeaponDistanceBuff>(value);
    case ReloadSpeedMult:
        return std::make_shared<ReloadSpeedBuff>(value);
    // Without a damage type, the buff is built from the value alone; the four cases below pass the
    // one type that they are for.
    case ResistanceMult:
        return std::make_shared<ResistanceBuff>(value);
    case BallisticResistanceMult:
        return std::make_shared<ResistanceBuff>(value, Ballistic);
    case EnergyResistanceMult:
        return std::make_shared<ResistanceBuff>(value, Energy);
    case ContactResistanceMult:
        return std::make_shared<ResistanceBuff>(value, Contact);
    case ExplosionResistanceMult:
        return std::make_shared<ResistanceBuff>(value, Explosive);
    case WeaponAccuracyMult:
        return std::make_shared<WeaponAccuracyBuff>(value);
    case RunAccuracyMult:
        return std::make_shared<RunAccuracyBuff>(value);
    case CriticalDamageMult:
        return std::make_shared<CriticalDamageBuff>(value);
    case WeaponAmmunition:
        return std::make_shared<WeaponAmmunitionBuff>(value);
    default:
        // Parameters up to Power that have no case above are valid but give no buff. Anything
        // beyond Power is an error, so a parameter added after it needs its own case or a change
        // to this check.
        if (parameter > Power) {
            throw core::ArgumentOutOfRangeError(core::Format("There is no parameter {0}.", static_cast<int>(parameter)),
                                                "parameter");
        }
        return nullptr;
    }
}

} // namespace

std::vector<std::shared_ptr<IBuff>>
WeaponAttachmentsBuffsBuilder::GetBuffs(const std::vector<const inventory::AttachmentItem*>& attachments) const {
    std::vector<std::shared_ptr<IBuff>> buffs;
    for (const inventory::AttachmentItem* item : attachments) {
        for (size_t i = 0; i < item->Parameters.size(); ++i) {
            // The two lists run in parallel: the value at i belongs to the parameter at i. The
            // value is read before the parameter is examined, so even a parameter that gives no
            // buff needs one.
            if (auto buff = MakeBuff(item->Parameters[i], item->ParameterValues.at(i))) {
                buffs.push_back(std::move(buff));
            }
        }
    }
    return buffs;
}

BuffedCharacter WeaponAttachmentsBuffsBuilder::GetBuffedCharacter(
    const std::vector<const inventory::AttachmentItem*>& attachments) const {
    BuffedCharacter character;
    // Starts from the values of a default-constructed model, so the result shows what the
    // attachments do by themselves. The buffs are applied in the order of the attachments.
    CharacterModel().CopyTo(character);
    for (const auto& buff : GetBuffs(attachments)) {
        buff->Apply({}, character);
    }
    return character;
}

void WeaponSpeedAura::OnAdd() {
    if (const auto& weapon = _weapons.Get(Target())->WeaponInstance) {
        _buff = std::make_shared<WeaponSpeedBuff>(weapon->PlayerSpeedMultiplier);
        AddBuff(_buff);
    }
}

void WeaponAttachmentsAura::OnAdd() {
    const auto& weapon = _weapons.Get(Target())->WeaponInstance;
    // Fists count as a weapon instance but get no attachment buffs.
    if (!weapon || IsFists(weapon.get())) {
        return;
    }
    // Keeps the buffs, because OnRemove must remove these same objects; building them again would
    // give different ones.
    _buffs = _builder.GetBuffs(inventory::GetAllAttachmentItems(_attachments, *weapon));
    for (const auto& buff : _buffs) {
        AddBuff(buff);
    }
}

void WeaponAttachmentsAura::OnRemove() {
    // Empties the member before the loop, so a repeated call finds nothing left to remove.
    for (const auto& buff : std::exchange(_buffs, {})) {
        RemoveBuff(buff);
    }
}

// Removal comes first and also happens when the new weapon is null, which leaves an unarmed player
// without either aura. The auras read the weapon from the database and not from the signal, so the
// database must hold the new weapon by the time their OnAdd runs.
void WeaponAuraApplicator::OnWeaponChanged(const WeaponChangedSignal& signal) {
    _auras.Remove<WeaponSpeedAura>(signal.PlayerId);
    // A multiplier of about 1 changes nothing, so it gets no aura.
    if (signal.Weapon && !core::FloatExtension::Equal(signal.Weapon->PlayerSpeedMultiplier, 1)) {
        _auras.Apply<WeaponSpeedAura>(signal.PlayerId);
    }
    _auras.Remove<WeaponAttachmentsAura>(signal.PlayerId);
    if (signal.Weapon) {
        _auras.Apply<WeaponAttachmentsAura>(signal.PlayerId);
    }
}

} // namespace weapons
