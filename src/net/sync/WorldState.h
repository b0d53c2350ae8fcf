#pragma once

#include "net/protocol/MatchRecords.h"
#include "players/registry/PlayerInfo.h"

#include <variant>

namespace net {

/// The state of a match at one moment: one record per entity, by id. Players come first, then loot, then the match. The
/// records are shared, not copied.
struct WorldState {
    using EntityState = std::variant<std::shared_ptr<PlayerStateDto>, std::shared_ptr<LootStateDtoS2C>,
                                     std::shared_ptr<MatchStateDtoS2C>>;
    using Entities = Table<int32_t, EntityState>;

    int32_t Timestamp = 0;                 // milliseconds on the match clock
    std::optional<Entities> EntitiesState; // nullopt: there is no state at all
    int32_t DefaultOffset = 0;             // not used, but passed on
    // Only used in recordings:
    std::string Standing;                       // changes to the match status, written by MatchStatusWriter
    std::vector<players::PlayerInfo> Newcomers; // players who have joined, or replaced a bot
};

namespace ProtocolExtensions {

/// Throws if an entity is in two of the record's maps.
WorldState ToClient(const WorldStateDtoS2C& record);
/// Returns the record of a state, or nullopt if there is no state.
std::optional<WorldStateDtoS2C> ToDto(const WorldState& state);
/// Copies only the time stamps, and the movement and debug information of players.
WorldStateDtoS2C Copy(const WorldStateDtoS2C& record);

} // namespace ProtocolExtensions

} // namespace net
