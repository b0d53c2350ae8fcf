/*
 * Writes a damage calculation as a line of tagged text. ToText lists the factors behind the
 * result, while ShortInfo keeps to the players, the weapon and the final damage. Both only read
 * the record, whose Timestamp stays 0 until DamageDebugNotifier stores it.
 */
#include "players/damage/DamageDebugInfo.h"

#include "core/text/Format.h"

namespace players {

namespace {

/// Returns the weapon's name without its prefix: "FX200" for "Weapon.FX200".
std::string ShortName(const std::string& weapon) {
    // Without a dot, find returns npos, and adding 1 wraps it to 0, so the whole name is kept.
    // Only the part up to the first dot is cut: "A.B.C" gives "B.C".
    return weapon.substr(weapon.find('.') + 1);
}

const char* CriticalText(bool isCritical) {
    return isCritical ? "<b><color=red>Critical</color></b>" : "NonCritical";
}

} // namespace

std::string DamageDebugInfo::ToText() const {
    using core::Format;
    // Placeholder numbers start again at 0 in each Format call, so a new value only renumbers its
    // own piece.
    return Format("<i>{0:F2}:</i> Dealer: <i>{1}</i> Target: <i>{2}</i> (HP: <color=lime>{3:F0}</color>) ", Timestamp,
                  Dealer, Target, TargetHealth) +
           (IsExplosion ? "<color=brown>Explosion</color>" : "Standard") + " " + CriticalText(IsCritical) +
           Format(" Weapon: <color=brown>{0}</color> Distance: <color=silver>{1:F2}</color> DistanceMultiplier: "
                  "<color=silver>{2:F2}</color> ",
                  ShortName(Weapon), Distance, DistanceMultiplier) +
           Format(" HitType: <color=orange>{0}</color> DmgMultiplier: <color=green>{1:F2}</color>", HitType,
                  DamageMultiplier) +
           Format(" SharpshooterMultiplier: <color=green>{0:F2}</color> WeaponDmg: <color=olive>{1:F2}</color>",
                  SharpshooterMultiplier, WeaponDamage) +
           Format(" BaseDmg: <color=purple>{0:F2}</color> Resist: <color=maroon>{1:F2}</color> BonusDmg: "
                  "<color=red>{2:F2}</color> <b>FinalDmg: {3:F2}</b>",
                  BaseDamage, ResistanceMultiplier, BonusDamage, FinalDamage);
}

std::string DamageDebugInfo::ShortInfo() const {
    using core::Format;
    return Format("<i>{0:F2}</i>: Dealer: <i>{1}</i> Target: <i>{2}</i> (<color=lime>{3:F0}</color>) ", Timestamp,
                  Dealer, Target, TargetHealth) +
           CriticalText(IsCritical) +
           Format(" Weapon: <color=brown>{0}</color> <b>Dmg: {1:F2}</b>", ShortName(Weapon), FinalDamage);
}

} // namespace players
