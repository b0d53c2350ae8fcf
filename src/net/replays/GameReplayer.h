#pragma once

#include "core/mediation/Updatables.h"
#include "core/time/TimestampProvider.h"
#include "match/DebugCommandHandler.h"
#include "match/states/GameplayStates.h"
#include "net/replays/GameRecord.h"
#include "net/sync/Input.h"
#include "net/sync/WorldStateApplicator.h"

namespace net {

class IGameReplayer {
public:
    virtual ~IGameReplayer() = default;
    virtual bool IsActive() const = 0;
    /// The record's last moment has passed, or the last that can be read. Who left a match early has recorded no end of
    /// it.
    virtual bool HasEnded() const = 0;
    /// The time of the record's last moment, in milliseconds of the match's clock.
    virtual int32_t LastTimestamp() const = 0;
    virtual void SetReplayData(const GameRecordData& record) = 0;
    virtual void Start() = 0;
    /// The match itself goes on.
    virtual void Stop() = 0;

    /// How long the next frame of the recorded match was; nothing where that is of no concern, or over. A host whose
    /// frames are the same, and are taken one by one, plays the very same match.
    virtual std::optional<float> NextFrameSeconds() = 0;
    /// The next update is that frame.
    virtual void TakeFrame() = 0;

    /// All until then is of no interest, and played fast by hosts that show it. Nobody goes back.
    virtual void SkipTo(int32_t timestamp) = 0;
    virtual bool IsSkipping() const = 0;
};

/// Leads to the match that was recorded.
class IReplayStarter {
public:
    virtual ~IReplayStarter() = default;
    virtual void SwitchForReplay(const GameRecordData& record) = 0;
};

/// Lets a match do what a recorded one did, each moment when its time has come. A match that is told begins when its
/// players are there, so their first state doesn't wait for the start.
class GameReplayer final : public core::Implements<IGameReplayer, core::IEarlyUpdatable, core::IAlwaysUpdatable> {
public:
    /// States and events are absent where inputs lead the players.
    GameReplayer(const GameRecordData& record, core::ITimeStampProvider& clock, const match::IGameplayFsm& match,
                 match::MatchStatus& matchStatus, InputApplicator& inputs, match::DebugCommandHandler& testers,
                 IWorldStateApplicator* states, RemoteEventsApplicator* events)
        : _clock(clock),
          _match(match),
          _matchStatus(matchStatus),
          _inputs(inputs),
          _testers(testers),
          _states(states),
          _events(events) {
        SetReplayData(record);
    }

    bool IsActive() const override { return _stage == EStage::Playing; }
    bool HasEnded() const override { return _stage == EStage::Ended; }
    int32_t LastTimestamp() const override { return _record.LastTimestamp; }
    void SetReplayData(const GameRecordData& record) override;
    void Start() override;
    void Stop() override;
    std::optional<float> NextFrameSeconds() override;
    void TakeFrame() override { _hasFrame = true; }
    void SkipTo(int32_t timestamp) override { _record.SeenFrom = timestamp; }
    bool IsSkipping() const override { return IsActive() && _clock.TimeStamp() < _record.SeenFrom; }
    void EarlyUpdate(float deltaTime) override;
    /// Does what testers did in the present frame of the record, before the next one begins.
    void Update(float deltaTime) override;

private:
    enum class EStage {
        Loading, // until the match begins
        Peopled, // until the match begins, with the players of a told one
        Playing,
        Stopped,
        Ended
    };

    /// The present moment of the record; null after the last one.
    ReplayTick* Current();
    void ApplyFirst();
    void ApplyFrame(float deltaTime);
    void ApplyDue(float deltaTime);
    void ApplyCurrent(float deltaTime);
    /// What testers did before that moment, unless it is done already.
    void DoAsTesters(PlayerInputState& tick);
    void Apply(PlayerInputState& tick, float deltaTime);
    void Apply(const WorldState& tick, float deltaTime);

    core::ITimeStampProvider& _clock;
    const match::IGameplayFsm& _match;
    match::MatchStatus& _matchStatus;
    InputApplicator& _inputs;
    match::DebugCommandHandler& _testers;
    IWorldStateApplicator* _states;
    RemoteEventsApplicator* _events;
    GameRecordData _record;
    EStage _stage = EStage::Loading;
    bool _hasFrame = false; // the next update is the record's next frame
};

} // namespace net
