/*
 * Builds the debug names of buffs and implements the buffs that need more than a one-line stat
 * change. Applying a buff changes only the character model passed in. Timers are separate from
 * that: a timed buff counts down and sets TimedOut, and its owner acts on it.
 */
#include "players/auras/Buffs.h"

#include "core/text/StringExtensions.h"

namespace players {

namespace BuffNames {

namespace {

// The sets are told apart by size alone, so the four weapon types become AllWpn, while a single
// type is listed by itself.
std::string DamageTypeNames(const DamageTypes& types) {
    if (types.size() == WeaponDamageTypes.size()) {
        return "AllWpn";
    }
    return types.size() == AllDamageTypes.size() ? "All" : core::Join(types, ";");
}

std::string InBrackets(std::string_view name, const std::string& text) {
    return std::string(name) + " (" + text + ")";
}

} // namespace

std::string Build(std::string_view name, std::span<const float> values) {
    return InBrackets(name, core::Join(values, "; "));
}

std::string Build(std::string_view name, float modifier, const DamageTypes& types) {
    return InBrackets(name, core::ToText(modifier) + "; " + DamageTypeNames(types));
}

std::string Build(std::string_view name, std::span<const std::pair<inventory::EDamageType, float>> factors) {
    std::vector<std::string> texts;
    for (const auto& [type, factor] : factors) {
        texts.push_back(core::ToText(type) + ":" + core::ToText(factor));
    }
    return InBrackets(name, core::Join(texts, ";"));
}

} // namespace BuffNames

// The base class is initialised before the member, so the name is built before the factors are
// moved away.
ResistanceBuff::ResistanceBuff(Factors factors)
    : Extends(BuffNames::Build("Resistance", factors)), _factors(std::move(factors)) {}

ResistanceBuff::ResistanceBuff(float multiplier, const DamageTypes& damageTypes)
    : Extends(BuffNames::Build("Resistance", multiplier, damageTypes)) {
    // Expands the multiplier into one entry per type, so that Apply handles a single form. A type
    // listed twice would be applied twice.
    for (const inventory::EDamageType type : damageTypes) {
        _factors.emplace_back(type, multiplier);
    }
}

void ResistanceBuff::Apply(core::EntityId, BuffedCharacter& character) {
    for (const auto& [type, factor] : _factors) {
        character.ResistanceMultiplier->ApplyOperation(type, buffs::Factor(factor));
    }
}

IncomingDamageBuff::IncomingDamageBuff(float damage, float range, DamageTypes damageTypes)
    : Extends(BuffNames::Build("IncomingDamage", std::array{damage, range})),
      _damage(damage),
      _range(range),
      _damageTypes(std::move(damageTypes)) {}

void IncomingDamageBuff::Apply(core::EntityId, BuffedCharacter& character) {
    // The factor is limited to the given damage types, but the range is one stat for the whole
    // character: two buffs with ranges 5 and 3 add 8, whichever types they were made for.
    character.IncomingDamageMultiplier->ApplyOperation(_damageTypes, buffs::Factor(_damage));
    buffs::AddAmount<&BuffedCharacter::IncomingDamageRange>::Apply(character, _range);
}

// Leaves Enabled unchanged, so a stopped buff also needs Start before its time runs again.
void ATimedBuff::Reset() {
    TimedOut = false;
    _timer = _baseTime;
}

void ATimedBuff::Refresh(float deltaTime) {
    // Time runs only between Start and the time-out. A buff of 2 seconds with frames of 0.5
    // seconds times out in its fourth refresh, and TimedOut then stays true until Reset.
    if (Enabled && !TimedOut) {
        _timer -= deltaTime;
        TimedOut = _timer <= 0;
    }
}

InvulnerabilityBuff::InvulnerabilityBuff(float seconds)
    : Extends(BuffNames::Build("Invulnerability", std::array{seconds}), seconds) {}

void InvulnerabilityBuff::Apply(core::EntityId, BuffedCharacter& character) {
    // Adds 1 instead of setting a flag, so overlapping buffs each contribute their own share.
    buffs::AddAmount<&BuffedCharacter::Invulnerability>::Apply(character, 1);
}

} // namespace players
