/*
 * Records a match from the messages of its server. Nothing is added until a full state has
 * arrived; after that, OnState converts server time to recording time and keeps the latest in
 * _time. Records and new players are stamped with that value.
 */
#include "net/replays/OnlineRecorder.h"

#include "net/replays/TickRecords.h"

namespace net {

OnlineRecorder::OnlineRecorder(const players::MatchInfo& match, const players::IPlayersInfoDatabase& players,
                               const match::ICommonSettingsHelper& rules, core::ITimeStampProvider& clock,
                               core::EntitiesContext& entities, game::ReplaysSettings& settings,
                               IGameNetworkService& server)
    : Extends(match, players, rules, clock, entities, settings) {
    // Later states and records are ignored until another full state arrives. The server's starting
    // time is kept, so recording time continues from the same zero.
    server.Disconnected().Subscribe(_subscriptions, [this] { _hasWorld = false; });
    server.ApplyFirstStateReceived().Subscribe(_subscriptions,
                                               [this](const ApplyFirstStateDtoS2C& message) { OnFullState(message); });
    server.WorldStateReceived().Subscribe(_subscriptions, [this](const WorldState& state) {
        if (_hasWorld) {
            OnState(state);
        }
    });
    server.RecordReceived().Subscribe(_subscriptions, [this](const EntityRecord& record) {
        if (_hasWorld) {
            Add(TickOf(_time, record, _entities.TryGetSingle<match::MatchState>().first));
        }
    });
    server.EnterPlayerInfoReceived().Subscribe(_subscriptions, [this](const players::EnterPlayerInfo& info) {
        WorldState entry{.Timestamp = _time, .Newcomers = {info.NewPlayer}};
        entry.EntitiesState.emplace();
        if (_serverTime) { // otherwise the recording's beginning will describe the new player
            Add(std::move(entry));
        }
    });
}

void OnlineRecorder::OnFullState(const ApplyFirstStateDtoS2C& message) {
    // The exchange comes last, so only a message that really has a state sets the flag, and
    // repeated full states are skipped.
    if (!message.IsReceived && message.FullWorldStateDto && !std::exchange(_hasWorld, true)) {
        OnState(ProtocolExtensions::ToClient(*message.FullWorldStateDto));
    }
}

void OnlineRecorder::OnState(WorldState state) {
    // The first state defines time zero: if it has 50000, a state at 50040 is recorded at 40.
    if (!_serverTime) {
        _serverTime = state.Timestamp;
    }
    const int32_t time = state.Timestamp - *_serverTime;
    // States at an equal time are kept, so recorded times can repeat but not go back.
    if (state.EntitiesState && time >= _time) { // ignores older states that arrive late
        state.Timestamp = _time = time;
        Add(std::move(state));
    }
}

} // namespace net
