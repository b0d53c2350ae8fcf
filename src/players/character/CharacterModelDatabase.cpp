#include "players/character/CharacterModelDatabase.h"

#include "core/Errors.h"
#include "core/text/Format.h"

namespace players {

CharacterModelDatabase::CharacterModelDatabase(const CharacterModelDatabaseAssets& assets) : _assets(assets) {
    if (assets.Characters.empty()) {
        throw core::FormatError(core::Format("{0} has no characters.", CharacterModelDatabaseAssets::ConfigName));
    }
    for (size_t i = 0; i < assets.Characters.size(); ++i) {
        if (!(assets.Characters[i].HealthMaximum > 0)) {
            throw core::FormatError(core::Format("{0}: HealthMaximum of character {1} must be above 0.",
                                                 CharacterModelDatabaseAssets::ConfigName, i));
        }
    }
}

} // namespace players
