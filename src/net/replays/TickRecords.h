#pragma once

#include "net/sync/RemoteEventsSender.h"

namespace net {

/// Returns a tick that contains only this record, for use in a recording.
WorldState TickOf(int32_t timestamp, const EntityRecord& record, core::EntityId matchId);

/// Whether the tick contains the movement of players, and not only individual records.
bool HasMotion(const WorldState& tick);

/// Whether the tick is a full state. A recording begins with one, and contains another after a player has joined or the
/// recording device has reconnected.
bool IsFullState(const WorldState& tick);

/// Calls `apply` with each record of a tick except movement, in order.
template <class F>
void ForEachRecord(const WorldState& tick, F apply) {
    if (!tick.Standing.empty()) {
        apply(EntityRecord(TickRecordDtoS2C{tick.Timestamp, tick.Standing}));
    }
    for (const auto& [id, entity] : *tick.EntitiesState) {
        if (const auto* loot = std::get_if<std::shared_ptr<LootStateDtoS2C>>(&entity)) {
            apply(EntityRecord(**loot));
        } else if (const auto* match = std::get_if<std::shared_ptr<MatchStateDtoS2C>>(&entity)) {
            apply(EntityRecord(**match));
        } else {
            const PlayerStateDto& player = *std::get<std::shared_ptr<PlayerStateDto>>(entity);
            const auto part = [&](const auto& record) {
                if (record) {
                    apply(EntityRecord(*record));
                }
            };
            if (player.CommandsHistory) {
                apply(EntityRecord(CommandDtoS2C{player.CommandsHistory->Commands}));
            }
            if (player.Transform && !player.Body) {
                apply(EntityRecord(TransformDtoS2C{*player.Transform, id, tick.Timestamp}));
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
