#include "players/character/CharacterModelDatabase.h"

#include "core/Errors.h"
#include "core/text/Format.h"

namespace players {

CharacterModelDatabase::CharacterModelDatabase(const CharacterModelDatabaseAssets& assets) : _assets(assets) {
    if (assets.Characters.empty()) {
        throw core::FormatError(core::Format("{0} has no characters.", CharacterModelDatabaseAssets::ConfigName));
    }
    for (size_t i = 0; i < assets.Characters.size(); ++i) {
        const CharacterModel& character = assets.Characters[i];
        const auto require = [i](bool isGiven, std::string_view stat, std::string_view condition) {
            if (!isGiven) {
                throw core::FormatError(core::Format("{0}: {1} of character {2} must {3}.",
                                                     CharacterModelDatabaseAssets::ConfigName, stat, i, condition));
            }
        };
        require(character.HealthMaximum > 0, "HealthMaximum", "be above 0");
        require(character.ResistanceMultiplier != nullptr, "ResistanceMultiplier", "have factors");
        require(character.DamageMultiplier != nullptr, "DamageMultiplier", "have factors");
        require(character.IncomingDamageMultiplier != nullptr, "IncomingDamageMultiplier", "have factors");
        require(character.CriticalDamageMultiplier != nullptr, "CriticalDamageMultiplier", "have factors");
    }
}

} // namespace players
