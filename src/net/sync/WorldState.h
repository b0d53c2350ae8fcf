#pragma once

#include "net/protocol/MatchRecords.h"
#include "players/registry/PlayerInfo.h"

#include <variant>

namespace net {

/// What a match looked like at one moment: a record for each entity, by its number. Players stand first, then loot,
/// then the match. The records are shared, not copied.
struct WorldState {
    using EntityState = std::variant<std::shared_ptr<PlayerStateDto>, std::shared_ptr<LootStateDtoS2C>,
                                     std::shared_ptr<MatchStateDtoS2C>>;
    using Entities = Table<int32_t, EntityState>;

    int32_t Timestamp = 0;                 // milliseconds of the match's clock
    std::optional<Entities> EntitiesState; // absent: there is no state at all
    int32_t DefaultOffset = 0;             // of no concern here, but handed on
    // The last two are of recordings alone
    std::string Standing;                       // what has changed of it, as MatchStatusWriter has it
    std::vector<players::PlayerInfo> Newcomers; // or who plays on in a bot's place
};

namespace ProtocolExtensions {

/// An entity that stands in two of the record's maps is an error.
WorldState ToClient(const WorldStateDtoS2C& record);
/// Turns a state into its record; nothing where there is no state.
std::optional<WorldStateDtoS2C> ToDto(const WorldState& state);
/// Copies how the players move, and nothing else.
WorldStateDtoS2C Copy(const WorldStateDtoS2C& record);

} // namespace ProtocolExtensions

} // namespace net
