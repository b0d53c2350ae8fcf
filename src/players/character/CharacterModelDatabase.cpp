/*
 * Validates the character config once, at construction. This lets First() take the front of the
 * list without checking it, and lets CharacterModel::CopyTo dereference the damage multipliers.
 */
#include "players/character/CharacterModelDatabase.h"

#include "core/Errors.h"
#include "core/text/Format.h"

namespace players {

std::string CharacterModelDatabaseAssets::Fault() const {
    if (Characters.empty()) {
        return "Characters: expected at least one";
    }
    for (size_t i = 0; i < Characters.size(); ++i) {
        const CharacterModel& character = Characters[i];
        // Picks only the first problem of a character. If the third one has no health, the result
        // is "Characters[2].HealthMaximum: expected more than 0".
        const char* lacking = character.HealthMaximum <= 0          ? "HealthMaximum"
                              : !character.ResistanceMultiplier     ? "ResistanceMultiplier"
                              : !character.DamageMultiplier         ? "DamageMultiplier"
                              : !character.IncomingDamageMultiplier ? "IncomingDamageMultiplier"
                              : !character.CriticalDamageMultiplier ? "CriticalDamageMultiplier"
                                                                    : nullptr;
        if (lacking) {
            return core::Format("Characters[{0}].{1}: expected more than 0", i, std::string(lacking));
        }
    }
    return "";
}

// Keeps a reference to the record, which must therefore outlive the database. Later changes to the
// record aren't checked.
CharacterModelDatabase::CharacterModelDatabase(const CharacterModelDatabaseAssets& assets) : _assets(assets) {
    if (const std::string fault = assets.Fault(); !fault.empty()) {
        throw core::FormatError(core::Format("{0}: {1}", CharacterModelDatabaseAssets::ConfigName, fault));
    }
}

} // namespace players
