#pragma once

#include "core/container/Implements.h"
#include "players/character/CharacterModel.h"

#include <vector>

namespace players {

/// The record "CharacterModelDatabase".
struct CharacterModelDatabaseAssets {
    static constexpr const char* ConfigName = "CharacterModelDatabase";

    std::vector<CharacterModel> Characters;

    /// Somebody must be there, and be able to live.
    std::string Fault() const;
};
BOOST_DESCRIBE_STRUCT(CharacterModelDatabaseAssets, (), (Characters))

class CharacterModelDatabase final : public core::Implements<ICharacterModelDatabase> {
public:
    /// Refuses a record with a fault.
    explicit CharacterModelDatabase(const CharacterModelDatabaseAssets& assets);

    const CharacterModel& First() const override { return _assets.Characters.front(); }

private:
    const CharacterModelDatabaseAssets& _assets;
};

} // namespace players
