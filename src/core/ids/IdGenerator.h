#pragma once

#include "core/container/Implements.h"
#include "core/ids/Ids.h"

#include <atomic>

namespace core {

/// Hands out the ids of one match. Ids are never reused.
class IIdGenerator {
public:
    virtual ~IIdGenerator() = default;
    virtual PlayerId GetNextPlayerId() = 0;
    virtual EntityId GetEntityId(PlayerId playerId) = 0;
    /// A new entity that belongs to no participant.
    virtual EntityId GetEntityId() = 0;
    /// Ids from outside are not supported: both always throw.
    virtual void RegisterId(EntityId id) = 0;
    virtual void ReleaseId(EntityId id) = 0;
};

/// Counts players and entities up from 1, from any thread. One counter serves the entities of all owners.
class IdGenerator final : public Implements<IIdGenerator> {
public:
    static constexpr int32_t MaxPlayer = 127;
    static constexpr int32_t MaxObjects = 1 << 24;

    /// Keeps what a told match makes by itself out of the way of who tells it, and numbers what is told.
    void CountFromTheMiddle() { _entitiesIdCounter = MaxObjects / 2; }

    PlayerId GetNextPlayerId() override;
    EntityId GetEntityId(PlayerId playerId) override;
    EntityId GetEntityId() override { return GetEntityId(PlayerId::NonPlayerObjectsId); }
    void RegisterId(EntityId id) override;
    void ReleaseId(EntityId id) override;

private:
    std::atomic<int32_t> _playerCounter = 0;
    std::atomic<int32_t> _entitiesIdCounter = 0;
};

/// Ids for entities that exist on this device alone, such as what a tool marks. Main thread only.
class IClientEntityIdGenerator {
public:
    virtual ~IClientEntityIdGenerator() = default;
    virtual EntityId GetEntityId() = 0;
};

/// Far above the ids of a match.
class ClientEntityIdGenerator final : public Implements<IClientEntityIdGenerator> {
public:
    EntityId GetEntityId() override { return EntityId(_last++); }

private:
    int32_t _last = 1'000'000'000;
};

} // namespace core
