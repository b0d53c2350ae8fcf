#include "server/room/MatchRoom.h"

#include "core/logging/TryOrLog.h"
#include "match/DebugCommandHandler.h"
#include "net/sync/DebugCommandSerializer.h"
#include "players/registry/PlayerServices.h"
#include "server/room/BodyHistory.h"

namespace server {

// Time without input before a bot takes over; the bot needs another moment to start.
static constexpr float SecondsUntilAway = 4.5f;
// After a player has left, the time until their slot is given up. If all have left, the time until the room closes.
static constexpr float SecondsToReconsider = 5;
// Time after the end of a match for disconnected players to return and receive the result, even if they have to restart
// the game.
static constexpr float SecondsToReceiveResult = 120;
// How long the room stays open after sending the result: longer than it takes to notice a lost connection.
static constexpr float SecondsToDisconnect = 4;

static net::EndpointSettings EndOf(const MatchRoomSettings& settings) {
    constexpr size_t MaxConnections = 200;
    constexpr size_t MaxConnectionsPerAddress = 100; // a third of them reserved for players with a slot
    constexpr size_t MaxUnprotectedPerAddress = 15;
    constexpr size_t MaxMessageSize = 64 * 1024;
    constexpr size_t MaxPendingBytes = 512 * 1024;
    return {.application = settings.application,
            .port = settings.port,
            .maxConnections = MaxConnections,
            .maxConnectionsPerAddress = MaxConnectionsPerAddress,
            .maxUnprotectedPerAddress = MaxUnprotectedPerAddress,
            .maxMessageSize = MaxMessageSize,
            .maxPendingBytes = MaxPendingBytes};
}

MatchRoom::MatchRoom(net::Transport& transport, const MatchRoomSettings& settings)
    : _settings(settings), _slots(transport, EndOf(settings), settings.id, settings.people, [this] {
          return !_match || _match->CountFreeSlots() > 0;
      }) {
    _slots.Connected.Subscribe(_lifetime, [this](ClientConnection& client) {
        AddHandler(client, &MatchRoom::OnLoaded);
        AddHandler(client, &MatchRoom::OnStateRequested);
        AddHandler(client, &MatchRoom::OnInput);
        AddHandler(client, &MatchRoom::OnDebugCommand);
    });
    _slots.Joined.Subscribe(_lifetime, [this](Participant& participant) { OnJoined(participant); });
    _slots.Returned.Subscribe(_lifetime, [this](Participant& participant) { OnReturned(participant); });
}

template <class T>
void MatchRoom::AddHandler(ClientConnection& client, bool (MatchRoom::*handle)(ClientConnection&, const T&)) {
    _slots.AddHandler<T>(
        client, [this, handle](ClientConnection& who, const T& message) { return (this->*handle)(who, message); });
}

void MatchRoom::OnJoined(Participant& participant) {
    if (!_match) {
        _secondsLeft = std::min(_secondsLeft, _settings.secondsToGather);
        return;
    }
    if (participant.id == 0) {
        const players::PlayerInfo player = _match->Enter(participant.submitted);
        participant.id = player.Id;
        participant.player = _match->EntityOf(participant.id);
        _broadcaster->Announce(player);
    } else if (_stage > EStage::Loading) { // the player still has their score
        _broadcaster->SendReconnect(participant, net::GameRoomState::InGame);
    }
    _broadcaster->SendMatchInfo(participant);
}

void MatchRoom::OnReturned(Participant& participant) {
    _broadcaster->SendReconnect(participant, _stage == EStage::Playing  ? net::GameRoomState::InGame
                                             : _stage < EStage::Playing ? net::GameRoomState::WaitForPlayers
                                                                        : net::GameRoomState::Ended);
    if (_stage == EStage::Over) {
        SendEnd(participant);
    }
}

bool MatchRoom::OnLoaded(ClientConnection& client, const net::PlayerMatchLoadedDtoC2S&) {
    if (!client.participant || !_match) {
        return false;
    }
    client.participant->Reach(EProgress::Loaded);
    IsOver() ? SendEnd(*client.participant) : _broadcaster->SendNewPlayers(*client.participant);
    return true;
}

bool MatchRoom::OnStateRequested(ClientConnection& client, const net::ApplyFirstStateDtoS2C& message) {
    constexpr float MarginSeconds = 0.1f;
    Participant* participant = client.participant;
    if (!participant || !_match || message.FullWorldStateDto) {
        return false;
    }
    if (message.IsReceived) { // the full state has arrived, so the next request is a new one
        participant->secondsToNextFullState = 0;
        return true;
    }
    if (participant->progress < EProgress::Loaded || participant->secondsToNextFullState > 0 || IsOver() ||
        !participant->fullStates.Take()) {
        return true; // the client repeats the request until it is answered
    }
    participant->secondsToNextFullState =
        participant->session->GetConnection().AverageRoundTripSeconds() + MarginSeconds;
    participant->Reach(EProgress::Synced);
    _broadcaster->SendEverything(*participant);
    if (_stage == EStage::Playing) {
        _broadcaster->SendStart(*participant);
    }
    return true;
}

bool MatchRoom::OnInput(ClientConnection& client, const net::PlayerInputMessageDtoC2S& message) {
    if (!client.participant) {
        return true; // input can arrive before the message that identifies a returning player
    }
    if (!_match) {
        return false;
    }
    client.participant->OnInput();
    return client.participant->input.Receive(message, _stage >= EStage::Playing);
}

bool MatchRoom::OnDebugCommand(ClientConnection& client, const net::DebugCommandDtoC2S& message) {
    const bool isAccepted = _settings.isForTesters && client.participant && _stage == EStage::Playing;
    if (!isAccepted || !client.debugCommands.Take()) {
        ++_droppedDebugCommands;
        return false;
    }
    const auto& infos = _match->Get<players::IPlayersInfoDatabase>();
    const size_t players = infos.Values().size();
    core::TryOrLog([&] {
        // Metres, seconds or health; larger values are useless and may overflow elsewhere.
        constexpr float Largest = 10'000;
        match::DebugCommandHandler(_match->Container()).Do(net::DebugCommandSerializer::Deserialize(message, Largest));
    });
    if (infos.Values().size() > players) {
        _broadcaster->Announce(infos.Values().back());
    }
    return true;
}

bool MatchRoom::TryToAdd(size_t people) {
    const auto isGone = [this](const auto& participant) {
        return !participant->session && participant->hasLeft && _match->IsOut(participant->id);
    };
    const bool hasRoom = _match && !IsOver() && !_match->IsNearlyOver() &&
                         std::ranges::none_of(_slots.Participants(), isGone) &&
                         _match->CountFreeSlots() >= _slots.CountExpected() + people;
    if (hasRoom) {
        _slots.ExpectMore(people);
    }
    return hasRoom;
}

void MatchRoom::Update(float stepSeconds) {
    constexpr int32_t MaxFailures = 100;
    if (_failures++ == MaxFailures) {
        return Close("Too many errors in the match"); // the last valid status counts as the result
    }
    Step(stepSeconds);
    _failures = 0;
}

void MatchRoom::Step(float seconds) {
    _slots.Update(seconds);
    _secondsLeft -= seconds;
    _secondsToReceiveResult -= seconds;
    switch (_stage) {
    case EStage::Gathering:
        return Gather();
    case EStage::Loading:
        return Load();
    case EStage::Playing:
        return Play(seconds);
    case EStage::Over:
        return WaitForDisconnects();
    case EStage::Closed:
        return;
    }
}

void MatchRoom::Gather() {
    if (_slots.CountExpected() == 0 || _secondsLeft <= 0) {
        _slots.Participants().empty() ? Close("No players joined") : CreateMatch();
    }
}

void MatchRoom::CreateMatch() {
    Guests guests;
    for (const auto& participant : _slots.Participants()) {
        guests.players.push_back(participant->submitted);
    }
    _match = std::make_unique<OnlineMatch>(_settings.match, guests, _settings.isForTesters);
    _match->Get<BodyHistory>().OnPlaced.Subscribe(_lifetime, [this] {
        for (const auto& participant : _slots.Participants()) {
            participant->input.PlaceHitBoxes(_match->Get<core::EntitiesContext>(), participant->player);
        }
    });
    _broadcaster = std::make_unique<MatchBroadcaster>(*_match, _slots, _usage);
    for (int32_t number = 0; const auto& participant : _slots.Participants()) {
        participant->id = ++number;
        participant->player = _match->EntityOf(participant->id);
        _broadcaster->SendMatchInfo(*participant);
    }
    _slots.Begin();
    _stage = EStage::Loading;
    _secondsLeft = _settings.secondsToLoad;
}

void MatchRoom::Load() {
    const bool isEachReady = std::ranges::all_of(_slots.Participants(), [](const auto& participant) {
        return !participant->session || participant->progress >= EProgress::Seeing;
    });
    if ((_slots.HasConnectedPlayers() && isEachReady) || _secondsLeft <= 0) {
        _stage = EStage::Playing;
        _usage.Begin(_slots.GetTraffic());
        for (const auto& participant : _slots.Participants()) {
            if (participant->IsSynced()) {
                _broadcaster->SendStart(*participant);
            }
        }
    }
}

void MatchRoom::Play(float stepSeconds) {
    const auto step = _usage.Measure(static_cast<size_t>(std::ranges::count_if(
        _slots.Participants(), [](const auto& participant) { return participant->session != nullptr; })));
    ReplaceAbsentPlayers();
    auto& seen = _match->Get<BodyHistory>();
    for (const auto& participant : _slots.Participants()) {
        participant->isAway |= participant->silentSeconds > SecondsUntilAway;
        _match->SetAway(participant->player, participant->isAway);
        participant->input.Apply(_match->Container(), participant->player, stepSeconds);
        if (participant->isAway) {
            seen.Forget(participant->player);
        }
    }
    _match->Frame(stepSeconds);
    if (_match->IsOver()) {
        return End();
    }
    _broadcaster->SendStep(stepSeconds);
    if (!std::ranges::all_of(_slots.Participants(),
                             [](const auto& participant) { return !participant->session && participant->hasLeft; })) {
        _secondsLeft = SecondsToReconsider; // the countdown only runs once every player has left on purpose
    } else if (_secondsLeft <= 0) {
        Close("All players have left");
    }
}

/// Replaces at most one player per step, because creating a bot takes as long as the rest of the step.
void MatchRoom::ReplaceAbsentPlayers() {
    const auto& people = _slots.Participants();
    for (auto last = people.rbegin(); last != people.rend(); ++last) {
        const auto& participant = *last;
        if (!participant->session && participant->hasLeft && participant->absentSeconds > SecondsToReconsider) {
            if (const auto bot = _match->Leave(participant->id)) {
                _slots.Remove(*participant);
                return _broadcaster->Announce(*bot);
            }
        }
    }
}

void MatchRoom::End() {
    _stage = EStage::Over;
    _slots.StopAccepting();
    // The last player to return may have to load the map first.
    _secondsLeft = SecondsToReceiveResult + _settings.secondsToLoad;
    _secondsToReceiveResult = SecondsToDisconnect; // leaves time for a player who reconnects at once
    for (const auto& participant : _slots.Participants()) {
        if (participant->session) {
            SendEnd(*participant);
        }
    }
}

void MatchRoom::SendEnd(Participant& participant) {
    _secondsToReceiveResult = SecondsToDisconnect;
    _broadcaster->SendEnd(participant);
}

void MatchRoom::WaitForDisconnects() {
    // Waits for players who are still loading, because they receive the result afterwards.
    const bool haveAllReceivedResult = std::ranges::all_of(_slots.Participants(), [](const auto& participant) {
        return participant->session ? participant->progress >= EProgress::Loaded : participant->hasLeft;
    });
    if ((haveAllReceivedResult && _secondsToReceiveResult <= 0) || _secondsLeft <= 0) {
        Close("The match is over");
    }
}

void MatchRoom::Close(const std::string& reason) {
    const EStage stage = std::exchange(_stage, EStage::Closed);
    if (stage == EStage::Closed) {
        return;
    }
    _slots.StopAccepting();
    _slots.DisconnectAll(reason, stage < EStage::Over);
    if (_droppedDebugCommands > 0) {
        core::Logger::LogWarning("Dropped {0} debug commands on port {1}", _droppedDebugCommands, Port());
    }
    core::Logger::Log(stage >= EStage::Playing
                          ? core::Format("The match on port {0} has ended. {1}: {2}", Port(), reason,
                                         _usage.ToText(_slots.GetTraffic()))
                          : core::Format("The match on port {0} was cancelled. {1}", Port(), reason),
                      core::LogLevel::Info);
}

} // namespace server
