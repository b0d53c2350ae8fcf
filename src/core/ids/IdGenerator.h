#pragma once

#include "core/container/Implements.h"
#include "core/ids/Ids.h"

#include <atomic>

namespace core {

/// Generates the ids of a match. Ids are never reused.
class IIdGenerator {
public:
    virtual ~IIdGenerator() = default;
    virtual PlayerId GetNextPlayerId() = 0;
    virtual EntityId GetEntityId(PlayerId playerId) = 0;
    /// Returns the id for a new entity that no player owns.
    virtual EntityId GetEntityId() = 0;
    /// RegisterId and ReleaseId aren't supported, and always throw.
    virtual void RegisterId(EntityId id) = 0;
    virtual void ReleaseId(EntityId id) = 0;
};

/// Numbers players and entities from 1; thread-safe. All players' entities share one counter.
class IdGenerator final : public Implements<IIdGenerator> {
public:
    static constexpr int32_t MaxPlayer = 127;
    static constexpr int32_t MaxObjects = 1 << 24;

    /// Keeps the ids of locally created entities apart from the server's ids, for a match replicated from a server or a
    /// recording.
    void SkipServerIds() { _entitiesIdCounter = MaxObjects / 2; }

    PlayerId GetNextPlayerId() override;
    EntityId GetEntityId(PlayerId playerId) override;
    EntityId GetEntityId() override { return GetEntityId(PlayerId::NonPlayerObjectsId); }
    void RegisterId(EntityId id) override;
    void ReleaseId(EntityId id) override;

private:
    std::atomic<int32_t> _playerCounter = 0;
    std::atomic<int32_t> _entitiesIdCounter = 0;
};

/// Generates ids for entities that exist only on this device, e.g. markers of a debugging tool. Main thread only.
class IClientEntityIdGenerator {
public:
    virtual ~IClientEntityIdGenerator() = default;
    virtual EntityId GetEntityId() = 0;
};

/// Counts up from an id above all others in the match. Entity ids contain player ids, so this only holds if the match
/// has had no more than 58 players.
class ClientEntityIdGenerator final : public Implements<IClientEntityIdGenerator> {
public:
    EntityId GetEntityId() override { return EntityId(_last++); }

private:
    int32_t _last = 1'000'000'000;
};

} // namespace core
