#pragma once

#include "core/mediation/Updatables.h"
#include "core/time/TimestampProvider.h"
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

/// Lets a match do what a recorded one did, each moment when its time has come.
class GameReplayer final : public core::Implements<IGameReplayer, core::IEarlyUpdatable> {
public:
    GameReplayer(core::ITimeStampProvider& clock, IWorldStateApplicator& states, RemoteEventsApplicator& events,
                 InputApplicator& inputs)
        : _clock(clock), _states(states), _events(events), _inputs(inputs) {}

    bool IsActive() const override { return _isActive; }
    int32_t LastTimestamp() const override { return _record.LastTimestamp; }
    void SetReplayData(const GameRecordData& record) override { _record = record; }
    void Start() override;
    void Stop() override { _isActive = false; }
    void EarlyUpdate(float deltaTime) override;

private:
    void Apply(const PlayerInputState& tick, float deltaTime);
    void Apply(const WorldState& tick, float deltaTime);

    core::ITimeStampProvider& _clock;
    IWorldStateApplicator& _states;
    RemoteEventsApplicator& _events;
    InputApplicator& _inputs;
    GameRecordData _record;
    bool _isActive = false;
    bool _isFirst = false;
};

} // namespace net
