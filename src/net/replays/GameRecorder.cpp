/*
 * Turns a running match into ticks and passes them to a recording file. Ticks go through
 * ARecorder::Add, which queues them until Start, writes them while the recording is active and
 * drops them after Stop. GameRecorder works in one of two modes: with a state writer, LateUpdate
 * records world states and events; without one, EarlyUpdate records inputs and debug commands.
 * Subscriptions collect what arrives between frames, and the recording frame takes those lists and
 * leaves them empty.
 */
#include "net/replays/GameRecorder.h"

#include "net/replays/TickRecords.h"
#include "net/sync/DebugCommandSerializer.h"

#include <algorithm>

namespace net {

std::string RecordingName(core::LocalTime start) {
    // Contains colons, which not every file system allows.
    std::string name = "Replay " + core::DateText(start) + ".json";
    std::ranges::replace(name, ':', '-');
    return name;
}

// Works on a copy, so changing bots to Remote affects only the recording's description and not the
// running match. The players are those registered at the time of the call; later ones reach a
// state recording through Newcomers.
players::MatchInfo ARecorder::Describe() const {
    players::MatchInfo match = _match;
    match.Players = _players.Values();
    for (players::PlayerInfo& player : match.Players) {
        if (player.Type == players::EPlayerType::Bot) {
            player.Type = players::EPlayerType::Remote;
        }
    }
    match.Duration = _rules.MatchDuration();
    match.OwnerId = 0;
    return match;
}

void ARecorder::Start() {
    // Replaying resets the clock at its start too, so timestamps mean the same time in both.
    _clock.Reset();
    const std::string& file = _settings.File;
    _recording = std::make_unique<RecordingFile>(
        file.empty() ? RecordingName(core::ToLocalTime(core::DeviceTime())) : file, Describe());
    // Written before _isActive is set, so the queued ticks come ahead of everything recorded from
    // now on.
    for (ReplayTick& tick : std::exchange(_ticksBefore, {})) {
        _recording->Add(std::move(tick));
    }
    // Stays true after Stop, which makes Add drop late ticks instead of queueing them again.
    _hasBegun = true;
    _isActive = true;
}

void ARecorder::Save() {
    // Taking the recording out makes a second Save do nothing. Stop has to come first because Add
    // uses _recording without a null check while _isActive is set.
    if (const auto recording = std::exchange(_recording, nullptr)) {
        _settings.Fault = recording->Save();
        // Clears the file name and tests the old one in one step. With the name gone, a later
        // OnApplicationQuit returns at once.
        if (!std::exchange(_settings.File, {}).empty()) {
            _settings.RecordingEnabled = false; // a named file is for one match only, so the next match isn't recorded
        }
    }
}

// Also runs from Dispose. Stop is virtual, so a derived recorder can still add its last ticks
// before the file is saved.
void ARecorder::OnApplicationQuit() {
    if (_settings.File.empty()) {
        return;
    }
    if (_isActive) {
        Stop();
        Save();
    } else if (!_hasBegun) {
        _settings.Fault = FaultText(_settings.File, NothingRecorded);
    }
}

void ARecorder::Add(ReplayTick tick) {
    if (_isActive) {
        _recording->Add(std::move(tick));
    } else if (!_hasBegun) {
        _ticksBefore.push_back(std::move(tick));
    }
}

GameRecorder::GameRecorder(const players::MatchInfo& match, const players::IPlayersInfoDatabase& players,
                           const match::ICommonSettingsHelper& rules, core::ITimeStampProvider& clock,
                           core::EntitiesContext& entities, players::IPlayerInputHandler& inputHandler,
                           const InputWriter& inputs, const match::MatchStatus& matchStatus,
                           game::ReplaysSettings& settings, IWorldStateWriter* states, RemoteEventsSender* events,
                           match::DebugCommandHandler* debugCommands)
    : Extends(match, players, rules, clock, entities, settings),
      _players(players),
      _inputs(inputs),
      _matchStatus(matchStatus),
      _states(states),
      _debugCommands(states ? nullptr : debugCommands) {
    // Events are kept only while recording, since the first full state covers the earlier ones.
    // Player commands are also collected before the start, because input ticks from that time are
    // queued.
    if (events) {
        events->OnRecord.Subscribe(_subscriptions, [this](const EntityRecord& record) {
            if (IsActive()) {
                _events.push_back(record);
            }
        });
    } else {
        inputHandler.InputCommand.Subscribe(
            _subscriptions, [this](core::EntityId player, const players::UnprocessedPlayerInputRudp& command) {
                _commands.emplace_back(player, ProtocolExtensions::ToDto(command));
            });
    }
    if (_debugCommands) {
        _debugCommands->OnCommand.Subscribe(_subscriptions,
                                            [this](const match::DebugCommand& command) { Record(command); });
    }
}

void GameRecorder::Record(const match::DebugCommand& command) {
    _testerCommands.push_back(DebugCommandSerializer::Serialize(command).CommandJson.value_or(""));
}

void GameRecorder::Start() {
    ARecorder::Start();
    _isFirst = true;
    // The description written by the base Start already contains these players, so Newcomers must
    // not report them again.
    for (const players::PlayerInfo& player : _players.Values()) {
        _known.Add(player.Id);
    }
}

void GameRecorder::Stop() {
    // Has to happen before the base Stop, after which Add drops ticks. The extra tick comes 1 ms
    // after the current time, for example at 5001 if the clock shows 5000, and its duration of 0
    // makes it a frame of its own.
    if (!_testerCommands.empty()) { // received after the last frame
        Add(PlayerInputState{.Timestamp = _clock.TimeStamp() + 1,
                             .FrameSeconds = 0,
                             .TesterCommands = std::exchange(_testerCommands, {})});
    }
    ARecorder::Stop();
}

void GameRecorder::EarlyUpdate(float deltaTime) {
    if (_states) {
        return;
    }
    // The exchange comes last in the condition, so the flag is only set in the first frame that
    // has a duration. The switches then go into that same frame's tick.
    if (_debugCommands && deltaTime > 0 && !std::exchange(_hasSwitches, true)) {
        std::ranges::for_each(_debugCommands->SwitchCommands(),
                              [this](const match::DebugCommand& one) { Record(one); });
    }
    PlayerInputState frame{.Timestamp = IsActive() ? _clock.TimeStamp() : 0, .FrameSeconds = deltaTime};
    if (!_testerCommands.empty()) {
        frame.TesterCommands = std::exchange(_testerCommands, {});
    }
    for (auto&& [id, player] : _entities.All<players::Player>()) {
        if (_inputs.IsInputPresent(id)) {
            frame.PlayersInput.Set(id.Value, _inputs.GetPlayerInput(id));
        }
    }
    const auto commands = std::exchange(_commands, {});
    // Waiting commands count as content, so the ticks added for them below follow a tick that
    // begins their frame.
    const bool hasContent = !frame.PlayersInput.IsEmpty() || !commands.empty() || frame.TesterCommands;
    if (deltaTime > 0 || hasContent) { // while the match is paused, frames without content are skipped
        Add(frame);
    }
    // A tick holds one input per player, so each command gets its own tick. Two commands in a
    // frame at 1200 ms give three ticks at 1200, and only the first has FrameSeconds, which tells
    // the replay that they belong together.
    for (const auto& [player, command] : commands) {
        PlayerInputState more{.Timestamp = frame.Timestamp};
        more.PlayersInput.Set(player.Value, command);
        Add(std::move(more));
    }
}

// Marks the players as known while collecting them, so a player is returned once and the caller
// must record the result.
std::vector<players::PlayerInfo> GameRecorder::Newcomers() {
    std::vector<players::PlayerInfo> newcomers;
    for (const players::Player& player : _entities.Values<players::Player>()) {
        if (!_known.Has(player.Id)) {
            _known.Add(player.Id);
            newcomers.push_back(_players.Get(player.Id));
            newcomers.back().Type = players::EPlayerType::Remote;
        }
    }
    return newcomers;
}

void GameRecorder::LateUpdate(float) {
    if (!_states || !IsActive()) {
        return;
    }
    // Taken before the first-state check, so that events which the full state covers are discarded
    // with it.
    const auto events = std::exchange(_events, {});
    if (std::exchange(_isFirst, false)) { // the first state already contains all earlier events
        WorldState all = _states->WriteFullState();
        all.Standing = MatchStatusWriter().Changes(_matchStatus);
        return Add(std::move(all));
    }
    std::vector<players::PlayerInfo> newcomers = Newcomers();
    WorldState motion = newcomers.empty() ? _states->WriteState() : _states->WriteFullState();
    motion.Newcomers = std::move(newcomers);
    const core::EntityId matchState = _entities.TryGetSingle<match::MatchState>().first;
    // Events get the state's timestamp and are added before it, so the replay applies them first.
    for (const EntityRecord& record : events) {
        Add(TickOf(motion.Timestamp, record, matchState));
    }
    Add(std::move(motion));
}

} // namespace net
