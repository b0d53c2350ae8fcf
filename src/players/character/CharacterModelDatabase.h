#pragma once

#include "core/container/Implements.h"
#include "players/character/CharacterModel.h"

#include <vector>

namespace players {

/// The config record "CharacterModelDatabase".
struct CharacterModelDatabaseAssets {
    static constexpr const char* ConfigName = "CharacterModelDatabase";

    std::vector<CharacterModel> Characters;

    /// Describes why the record is unusable, e.g. because a character has no health. Empty if the record is valid.
    std::string Fault() const;
};
BOOST_DESCRIBE_STRUCT(CharacterModelDatabaseAssets, (), (Characters))

class CharacterModelDatabase final : public core::Implements<ICharacterModelDatabase> {
public:
    /// Throws if the record has a fault.
    explicit CharacterModelDatabase(const CharacterModelDatabaseAssets& assets);

    const CharacterModel& First() const override { return _assets.Characters.front(); }

private:
    const CharacterModelDatabaseAssets& _assets;
};

} // namespace players
