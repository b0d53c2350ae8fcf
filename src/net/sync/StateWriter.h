#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/time/TimestampProvider.h"
#include "inventory/ItemTables.h"
#include "match/Commands.h"
#include "net/sync/WorldState.h"

namespace net {

/// Converts individual entities to records. Throws if an entity lacks a component that its record needs.
class StateWriter final {
public:
    StateWriter(const core::EntitiesContext& entities, const inventory::IAttachmentIdConverter& attachments,
                const inventory::IItemIdConverter& items)
        : _entities(entities), _attachments(attachments), _items(items) {}

    /// Returns the player's movement.
    PlayerStateDto WritePlayerState(core::EntityId playerId) const;
    /// Returns everything that a device needs if it has never seen the player.
    PlayerStateDto WriteFullPlayerState(core::EntityId playerId) const;
    LootStateDtoS2C WriteLootState(core::EntityId lootId) const;
    MatchStateDtoS2C WriteMatchState(core::EntityId matchId) const;
    CommandDtoS2C WriteCommand(const match::CommandData& command) const;

private:
    const core::EntitiesContext& _entities;
    const inventory::IAttachmentIdConverter& _attachments;
    const inventory::IItemIdConverter& _items;
};

class IWorldStateWriter {
public:
    virtual ~IWorldStateWriter() = default;
    /// Returns the current movement of all players.
    virtual WorldState WriteState() = 0;
    /// Returns everything needed to build the match from scratch.
    virtual WorldState WriteFullState() = 0;
};

class WorldStateWriter final : public core::Implements<IWorldStateWriter> {
public:
    WorldStateWriter(core::EntitiesContext& entities, const StateWriter& writer, const core::ITimeStampProvider& clock)
        : _entities(entities), _writer(writer), _clock(clock) {}

    WorldState WriteState() override;
    WorldState WriteFullState() override;

private:
    WorldState Begin() const;

    core::EntitiesContext& _entities;
    const StateWriter& _writer;
    const core::ITimeStampProvider& _clock;
};

} // namespace net
