/*
 * Wraps single records into ticks, so that a recording can hold them beside world states, and
 * tells these kinds of tick apart. TickOf puts a record where ForEachRecord will look for it when
 * the recording is replayed. HasMotion and IsFullState examine the player entities of a tick and
 * rely on its EntitiesState being set.
 */
#include "net/replays/TickRecords.h"

namespace net {

namespace {

/// Stores a record in the matching field of a player's state. Returns the player's id, or 0 if the state has no field
/// for the record.
struct ToPlayerState {
    PlayerStateDto& state;

    int32_t operator()(const CommandDtoS2C& record) const {
        state.CommandsHistory = CommandsHistoryDto{record.Command};
        // A message may come without a command, and then there is no player to name.
        return record.Command ? record.Command->PlayerId : 0;
    }
    int32_t operator()(const TransformDtoS2C& record) const {
        state.Transform = record.Value;
        return record.PlayerId;
    }
    int32_t operator()(const CharacterDtoS2C& record) const { return Set(state.Character, record); }
    int32_t operator()(const WeaponDtoS2C& record) const { return Set(state.Weapon, record); }
    int32_t operator()(const InventoryDtoS2C& record) const { return Set(state.Inventory, record); }
    int32_t operator()(const ActiveAbilityDtoS2C& record) const { return Set(state.ActiveAbility, record); }
    int32_t operator()(const ArmsContextDtoS2C& record) const { return Set(state.ArmsContext, record); }
    // Overload resolution prefers the exact matches above, so this one only takes records that
    // have no field in a player's state.
    int32_t operator()(const auto&) const { return 0; }

    template <class TRecord>
    static int32_t Set(std::optional<TRecord>& part, const TRecord& record) {
        part = record;
        return record.PlayerId;
    }
};

} // namespace

WorldState TickOf(int32_t timestamp, const EntityRecord& record, core::EntityId matchId) {
    WorldState tick{.Timestamp = timestamp};
    // Created even if it stays empty, as it does for a status record, because HasPlayer and
    // ForEachRecord dereference it without a check.
    auto& entities = tick.EntitiesState.emplace();
    if (const auto* loot = std::get_if<LootStateDtoS2C>(&record)) {
        entities.Set(loot->EntityId, std::make_shared<LootStateDtoS2C>(*loot));
    } else if (const auto* match = std::get_if<MatchStateDtoS2C>(&record)) {
        // Stored under the id that the caller passes for the match, whereas loot brings its own
        // id.
        entities.Set(matchId.Value, std::make_shared<MatchStateDtoS2C>(*match));
    } else if (const auto* matchStatus = std::get_if<TickRecordDtoS2C>(&record)) {
        tick.Standing = matchStatus->SyncData.value_or("");
    } else {
        auto player = std::make_shared<PlayerStateDto>();
        const int32_t id = std::visit(ToPlayerState{*player}, record);
        entities.Set(id, std::move(player));
    }
    return tick;
}

// Returns whether at least one player fits. Loot and match entities are skipped, so a tick without
// players gives false.
template <class F>
static bool HasPlayer(const WorldState& tick, F fits) {
    for (const auto& [id, entity] : *tick.EntitiesState) {
        const auto* player = std::get_if<std::shared_ptr<PlayerStateDto>>(&entity);
        if (player && fits(**player)) {
            return true;
        }
    }
    return false;
}

bool HasMotion(const WorldState& tick) {
    return HasPlayer(tick, [](const PlayerStateDto& player) { return player.Body.has_value(); });
}

bool IsFullState(const WorldState& tick) {
    // One player must have both parts. TickOf can fill in Character but not Body, so a single
    // record never passes for a full state.
    return HasPlayer(tick, [](const PlayerStateDto& player) { return player.Body && player.Character; });
}

} // namespace net
