#include "net/sync/WorldState.h"

namespace net::ProtocolExtensions {

WorldState ToClient(const WorldStateDtoS2C& record) {
    WorldState state{.Timestamp = record.TimeStamp, .DefaultOffset = record.DefaultOffset};
    auto& all = state.EntitiesState.emplace();
    const auto add = [&](const auto& entities) {
        if (!entities) {
            return;
        }
        for (const auto& [id, entity] : *entities) {
            if (entity) {
                all.Add(id, entity);
            }
        }
    };
    add(record.PlayersState);
    add(record.LootState);
    add(record.MatchState);
    return state;
}

std::optional<WorldStateDtoS2C> ToDto(const WorldState& state) {
    if (!state.EntitiesState) {
        return {};
    }
    WorldStateDtoS2C record{.TimeStamp = state.Timestamp, .DefaultOffset = state.DefaultOffset};
    const auto add = [](auto& entities, int32_t id, const auto& entity) {
        if (!entities) {
            entities.emplace();
        }
        entities->Set(id, entity);
    };
    for (const auto& [id, entity] : *state.EntitiesState) {
        if (const auto* player = std::get_if<std::shared_ptr<PlayerStateDto>>(&entity)) {
            add(record.PlayersState, id, *player);
        } else if (const auto* loot = std::get_if<std::shared_ptr<LootStateDtoS2C>>(&entity)) {
            add(record.LootState, id, *loot);
        } else {
            add(record.MatchState, id, std::get<std::shared_ptr<MatchStateDtoS2C>>(entity));
        }
    }
    return record;
}

WorldStateDtoS2C Copy(const WorldStateDtoS2C& record) {
    WorldStateDtoS2C copy{.TimeStamp = record.TimeStamp};
    auto& players = copy.PlayersState.emplace();
    for (const auto& [id, player] : record.PlayersState.value()) {
        players.Set(id, std::make_shared<PlayerStateDto>(PlayerStateDto{
                            .Transform = player->Transform,
                            .Body = player->Body,
                            .PlayerRigidbody = player->PlayerRigidbody,
                            .SharedDebugInfo = player->SharedDebugInfo,
                            .ClientTimeStamp = player->ClientTimeStamp,
                        }));
    }
    return copy;
}

} // namespace net::ProtocolExtensions
