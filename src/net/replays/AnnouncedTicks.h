#pragma once

#include "net/sync/RemoteEventsSender.h"

namespace net {

/// What was announced of one entity, as a tick of a recording that holds nothing else.
WorldState TickOf(int32_t timestamp, const EntityRecord& record, core::EntityId matchId);

/// Whether the tick says how players move, and not only what was announced.
bool TellsMotion(const WorldState& tick);

/// Whether the tick is a full state: after somebody has come, or who recorded it was cut off.
bool TellsAll(const WorldState& tick);

/// Calls with each thing that a tick tells besides motion, in its order.
template <class F>
void ForEachAnnounced(const WorldState& tick, F tell) {
    if (!tick.Standing.empty()) {
        tell(EntityRecord(TickRecordDtoS2C{tick.Timestamp, tick.Standing}));
    }
    for (const auto& [id, entity] : *tick.EntitiesState) {
        if (const auto* loot = std::get_if<std::shared_ptr<LootStateDtoS2C>>(&entity)) {
            tell(EntityRecord(**loot));
        } else if (const auto* match = std::get_if<std::shared_ptr<MatchStateDtoS2C>>(&entity)) {
            tell(EntityRecord(**match));
        } else {
            const PlayerStateDto& player = *std::get<std::shared_ptr<PlayerStateDto>>(entity);
            const auto part = [&](const auto& record) {
                if (record) {
                    tell(EntityRecord(*record));
                }
            };
            if (player.CommandsHistory) {
                tell(EntityRecord(CommandDtoS2C{player.CommandsHistory->Commands}));
            }
            if (player.Transform && !player.Body) {
                tell(EntityRecord(TransformDtoS2C{*player.Transform, id}));
            }
            part(player.Character);
            part(player.Inventory);
            part(player.Weapon);
            part(player.ActiveAbility);
            part(player.ArmsContext);
        }
    }
}

} // namespace net
