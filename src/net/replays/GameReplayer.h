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
    /// Whether the last tick, or the last readable one, has been played. If the player left the match early, the
    /// recording doesn't contain the match's end.
    virtual bool HasEnded() const = 0;
    /// Returns the time of the recording's last tick, in milliseconds on the match clock.
    virtual int32_t LastTimestamp() const = 0;
    virtual void SetReplayData(const GameRecordData& record) = 0;
    virtual void Start() = 0;
    /// Stops the replay. The match itself continues.
    virtual void Stop() = 0;

    /// Returns the duration of the next recorded frame; nullopt if the recording has ended or doesn't contain
    /// durations. A program that plays the same frames, one by one, gets exactly the same match.
    virtual std::optional<float> NextFrameSeconds() = 0;
    /// Makes the next update play the next recorded frame.
    virtual void TakeFrame() = 0;

    /// Fast-forwards to this time. Only affects programs that display the match: others don't wait between frames
    /// anyway. Going back isn't possible.
    virtual void SkipTo(int32_t timestamp) = 0;
    virtual bool IsSkipping() const = 0;
};

/// Switches to a recorded match.
class IReplayStarter {
public:
    virtual ~IReplayStarter() = default;
    virtual void SwitchForReplay(const GameRecordData& record) = 0;
};

/// Replays a recorded match by applying each tick at its time. A replicated match only starts once its players exist,
/// so their first state is applied before the start.
class GameReplayer final : public core::Implements<IGameReplayer, core::IEarlyUpdatable, core::IAlwaysUpdatable> {
public:
    /// `states` and `events` are null if the recording contains inputs instead of states.
    GameReplayer(const GameRecordData& record, core::ITimeStampProvider& clock, const match::IGameplayFsm& match,
                 match::MatchStatus& matchStatus, InputApplicator& inputs, match::DebugCommandHandler& debugCommands,
                 IWorldStateApplicator* states, RemoteEventsApplicator* events)
        : _clock(clock),
          _match(match),
          _matchStatus(matchStatus),
          _inputs(inputs),
          _debugCommands(debugCommands),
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
    void SkipTo(int32_t timestamp) override { _record.SkipUntil = timestamp; }
    bool IsSkipping() const override { return IsActive() && _clock.TimeStamp() < _record.SkipUntil; }
    void EarlyUpdate(float deltaTime) override;
    /// Executes the debug commands that are stored with the next recorded frame, before that frame begins.
    void Update(float deltaTime) override;

private:
    enum class EStage {
        Loading,      // until the match starts
        PlayersReady, // the players of a replicated match exist, but the match hasn't started
        Playing,
        Stopped,
        Ended
    };

    /// Returns the current tick, or null after the last one.
    ReplayTick* Current();
    void ApplyFirst();
    void ApplyFrame(float deltaTime);
    void ApplyDue(float deltaTime);
    void ApplyCurrent(float deltaTime);
    /// Executes the tick's debug commands, unless that has already been done.
    void ExecuteDebugCommands(PlayerInputState& tick);
    void Apply(PlayerInputState& tick, float deltaTime);
    void Apply(const WorldState& tick, float deltaTime);

    core::ITimeStampProvider& _clock;
    const match::IGameplayFsm& _match;
    match::MatchStatus& _matchStatus;
    InputApplicator& _inputs;
    match::DebugCommandHandler& _debugCommands;
    IWorldStateApplicator* _states;
    RemoteEventsApplicator* _events;
    GameRecordData _record;
    EStage _stage = EStage::Loading;
    bool _hasFrame = false; // whether the next update plays the next recorded frame
};

} // namespace net
