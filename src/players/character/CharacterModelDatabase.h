#pragma once

#include "core/container/Implements.h"
#include "players/character/CharacterModel.h"

#include <vector>

namespace players {

/// The record "CharacterModelDatabase".
struct CharacterModelDatabaseAssets {
    static constexpr const char* ConfigName = "CharacterModelDatabase";

    std::vector<CharacterModel> Characters;
};
BOOST_DESCRIBE_STRUCT(CharacterModelDatabaseAssets, (), (Characters))

class CharacterModelDatabase final : public core::Implements<ICharacterModelDatabase> {
public:
    /// Refuses a record without characters, or with one that could have no health or lacks a multiplier.
    explicit CharacterModelDatabase(const CharacterModelDatabaseAssets& assets);

    const CharacterModel& First() const override { return _assets.Characters.front(); }

private:
    const CharacterModelDatabaseAssets& _assets;
};

} // namespace players
