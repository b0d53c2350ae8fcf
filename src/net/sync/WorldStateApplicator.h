#pragma once

#include "net/sync/EntityApplicators.h"
#include "net/sync/RemoteEventsSender.h"
#include "net/sync/WorldState.h"
#include "physics/MotionSmoother.h"

namespace net {

/// Provides the entity records of the last state that was applied.
class IReplicatedEntitiesProvider {
public:
    virtual ~IReplicatedEntitiesProvider() = default;
    virtual const WorldState::Entities& ReplicatedEntities() const = 0;
};

/// Applies received states to a match.
class IWorldStateApplicator {
public:
    virtual ~IWorldStateApplicator() = default;
    /// Returns the last state that was applied.
    virtual const WorldState& CurrentState() const = 0;
    /// Moves players, adds new ones, and removes those who have left. Loot and the match itself only change through
    /// individual records.
    virtual void ApplyState(const WorldState& state) = 0;
    /// Applies a full state: creates everything that doesn't exist yet, updates the rest, and removes loot that has
    /// been picked up, for example while the connection was lost.
    virtual void ApplyFirstState(const WorldState& state) = 0;
    /// Passes the players' positions to the display, so that it can interpolate towards them. Can also be called before
    /// the state is applied.
    virtual void AddPoseSamples(const WorldState& state) = 0;
    /// Moves a player to where they respawn. From then on, older states no longer affect this player.
    virtual void PlaceRespawned(const TransformDtoS2C& record) = 0;
};

/// Applies states one record at a time. Logs records that can't be applied, and continues with the others.
class WorldStateApplicator final : public core::Implements<IWorldStateApplicator, IReplicatedEntitiesProvider> {
public:
    WorldStateApplicator(core::EntitiesContext& entities, IPlayerStateApplicator& players,
                         IEntityStateApplicator<LootStateDtoS2C>& loot, IEntityStateApplicator<MatchStateDtoS2C>& match,
                         physics::IReplicatedPoses* poses)
        : _entities(entities), _players(players), _loot(loot), _match(match), _poses(poses) {}

    const WorldState& CurrentState() const override { return _currentState; }
    void ApplyState(const WorldState& state) override { Apply(state, false); }
    void ApplyFirstState(const WorldState& state) override { Apply(state, true); }
    void AddPoseSamples(const WorldState& state) override;
    void PlaceRespawned(const TransformDtoS2C& record) override;

    const WorldState::Entities& ReplicatedEntities() const override { return _replicated; }

private:
    void Apply(const WorldState& state, bool isFirst);
    /// Removes loot that a full state doesn't contain.
    void RemoveMissingLoot(const WorldState::Entities& entities);
    /// Calls `apply` with each record and the applicator for its type. If `isFirst` is false, skips everything except
    /// players.
    template <class F>
    void ForEach(const WorldState::Entities& entities, bool isFirst, F apply);
    /// Whether the state describes the player before their last respawn.
    bool IsOutdated(const WorldState& state, core::EntityId playerId) const;

    core::EntitiesContext& _entities;
    IPlayerStateApplicator& _players;
    IEntityStateApplicator<LootStateDtoS2C>& _loot;
    IEntityStateApplicator<MatchStateDtoS2C>& _match;
    physics::IReplicatedPoses* _poses; // null without a display
    WorldState _currentState;
    WorldState::Entities _replicated;
    core::Dictionary<core::EntityId, int32_t> _respawnTimes; // time stamps of the players' last respawns
};

/// Applies the updates to individual entities, and to the match, that arrive between two states.
class RemoteEventsApplicator final {
public:
    RemoteEventsApplicator(const core::EntitiesContext& entities, IWorldStateApplicator& states,
                           IPlayerStateApplicator& players, IEntityStateApplicator<LootStateDtoS2C>& loot,
                           IEntityStateApplicator<MatchStateDtoS2C>& match, match::MatchStatus& matchStatus,
                           const inventory::IItemIdConverter& items)
        : _entities(entities),
          _states(states),
          _players(players),
          _loot(loot),
          _match(match),
          _matchStatus(matchStatus),
          _items(items) {}

    /// Applies a record. Ignores records about unknown players.
    void Apply(const EntityRecord& record);
    /// Adds a player to the running match.
    void Enter(const players::PlayerInfo& player) { _players.Enter(player); }

private:
    void ApplyOne(const CommandDtoS2C& record);
    void ApplyOne(const MatchStateDtoS2C& record) { _match.Update(core::EntityId::Null, record, false); }
    /// Loot that is removed before this device has seen it is created first, and destroyed immediately.
    void ApplyOne(const LootStateDtoS2C& record);
    void ApplyOne(const TickRecordDtoS2C& record) { ApplyMatchStatus(_matchStatus, record.SyncData.value_or("{}")); }
    void ApplyOne(const TransformDtoS2C& record) { _states.PlaceRespawned(record); }
    template <class TRecord>
    void ApplyOne(const TRecord& record) {
        UpdatePlayer(record.PlayerId, record);
    }
    template <class TRecord>
    void UpdatePlayer(core::EntityId playerId, const TRecord& record) {
        if (_entities.HasAny(playerId)) {
            _players.UpdateComponent(playerId, record);
        }
    }

    const core::EntitiesContext& _entities;
    IWorldStateApplicator& _states;
    IPlayerStateApplicator& _players;
    IEntityStateApplicator<LootStateDtoS2C>& _loot;
    IEntityStateApplicator<MatchStateDtoS2C>& _match;
    match::MatchStatus& _matchStatus;
    const inventory::IItemIdConverter& _items;
};

} // namespace net
