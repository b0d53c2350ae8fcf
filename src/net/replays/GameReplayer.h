#pragma once

#include "core/mediation/Updatables.h"
#include "core/time/TimestampProvider.h"
#include "match/states/GameplayStates.h"
#include "net/replays/GameRecord.h"
#include "net/sync/Input.h"
#include "net/sync/WorldStateApplicator.h"

namespace net {

class IGameReplayer {
public:
    virtual ~IGameReplayer() = default;
    virtual bool IsActive() const = 0;
    /// Of the record's last moment, in milliseconds of the match's clock.
    virtual int32_t LastTimestamp() const = 0;
    virtual void SetReplayData(const GameRecordData& record) = 0;
    virtual void Start() = 0;
    /// The match itself goes on.
    virtual void Stop() = 0;
};

/// Leads to the match that was recorded.
class IReplayStarter {
public:
    virtual ~IReplayStarter() = default;
    virtual void SwitchForReplay(const GameRecordData& record) = 0;
};

/// Lets a match do what a recorded one did, each moment when its time has come. A match that is told begins when its
/// players are there, so their first state doesn't wait for the start.
class GameReplayer final : public core::Implements<IGameReplayer, core::IEarlyUpdatable> {
public:
    /// States and events are absent where inputs lead the players.
    GameReplayer(const GameRecordData& record, core::ITimeStampProvider& clock, const match::IGameplayFsm& match,
                 InputApplicator& inputs, IWorldStateApplicator* states, RemoteEventsApplicator* events)
        : _clock(clock), _match(match), _inputs(inputs), _states(states), _events(events) {
        SetReplayData(record);
    }

    bool IsActive() const override { return _isActive; }
    int32_t LastTimestamp() const override { return _record.LastTimestamp; }
    void SetReplayData(const GameRecordData& record) override;
    void Start() override;
    void Stop() override { _isActive = false; }
    void EarlyUpdate(float deltaTime) override;

private:
    void ApplyFirst();
    void ApplyDue(float deltaTime);
    void Apply(const PlayerInputState& tick, float deltaTime);
    void Apply(const WorldState& tick, float deltaTime);

    core::ITimeStampProvider& _clock;
    const match::IGameplayFsm& _match;
    InputApplicator& _inputs;
    IWorldStateApplicator* _states;
    RemoteEventsApplicator* _events;
    GameRecordData _record;
    bool _isActive = false;
    bool _isPeopled = false;
};

} // namespace net
