#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/time/TimestampProvider.h"
#include "inventory/ItemTables.h"
#include "net/sync/WorldState.h"

namespace net {

/// Reads single entities. One that lacks what its record tells is an error.
class StateWriter final {
public:
    StateWriter(const core::EntitiesContext& entities, const inventory::IAttachmentIdConverter& attachments,
                const inventory::IItemIdConverter& items)
        : _entities(entities), _attachments(attachments), _items(items) {}

    /// How the player moves.
    PlayerStateDto WritePlayerState(core::EntityId playerId) const;
    /// All that a device must know that has never seen the player.
    PlayerStateDto WriteFullPlayerState(core::EntityId playerId) const;
    LootStateDtoS2C WriteLootState(core::EntityId lootId) const;
    MatchStateDtoS2C WriteMatchState(core::EntityId matchId) const;

private:
    const core::EntitiesContext& _entities;
    const inventory::IAttachmentIdConverter& _attachments;
    const inventory::IItemIdConverter& _items;
};

class IWorldStateWriter {
public:
    virtual ~IWorldStateWriter() = default;
    /// How all players move at this moment.
    virtual WorldState WriteState() = 0;
    /// All from which the match can be built anew.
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
