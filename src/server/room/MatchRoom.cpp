#include "server/room/MatchRoom.h"

#include "core/logging/Attempt.h"
#include "match/DebugCommandHandler.h"
#include "net/sync/DebugCommandSerializer.h"
#include "players/registry/PlayerServices.h"
#include "server/room/SeenBodies.h"

namespace server {

static constexpr float SecondsOfSilence = 4.5f;   // after which a bot's mind takes over, and needs a moment to begin
static constexpr float SecondsToRegret = 5;       // after which who has left can't come back
static constexpr float SecondsToHearTheEnd = 120; // for who has lost the line, or has to start the program again
static constexpr float SecondsOfFarewell = 4;     // for whom it was told; more than it takes to miss somebody

static net::EndpointSettings EndOf(const MatchRoomSettings& settings) {
    constexpr size_t MaxConnections = 200;
    constexpr size_t MaxConnectionsPerAddress = 100; // a third of them for players
    constexpr size_t MostStrangersPerAddress = 15;
    constexpr size_t LongestMessage = 64 * 1024;
    constexpr size_t MostWaitingBytes = 512 * 1024;
    return {.application = settings.application,
            .port = settings.port,
            .maxConnections = MaxConnections,
            .maxConnectionsPerAddress = MaxConnectionsPerAddress,
            .mostStrangersPerAddress = MostStrangersPerAddress,
            .longestMessage = LongestMessage,
            .mostWaitingBytes = MostWaitingBytes};
}

MatchRoom::MatchRoom(net::Transport& transport, const MatchRoomSettings& settings)
    : _settings(settings), _slots(transport, EndOf(settings), settings.id, settings.people, [this] {
          return !_match || _match->CountRoom() > 0;
      }) {
    _slots.Connected.Subscribe(_lifetime, [this](Visitor& visitor) {
        AddHandler(visitor, &MatchRoom::OnLoaded);
        AddHandler(visitor, &MatchRoom::OnStateWanted);
        AddHandler(visitor, &MatchRoom::OnInput);
        AddHandler(visitor, &MatchRoom::OnDebugCommand);
    });
    _slots.Joined.Subscribe(_lifetime, [this](Person& person) { OnJoined(person); });
    _slots.Returned.Subscribe(_lifetime, [this](Person& person) { OnReturned(person); });
}

template <class T>
void MatchRoom::AddHandler(Visitor& visitor, bool (MatchRoom::*handle)(Visitor&, const T&)) {
    _slots.AddHandler<T>(visitor,
                         [this, handle](Visitor& who, const T& message) { return (this->*handle)(who, message); });
}

void MatchRoom::OnJoined(Person& person) {
    if (!_match) {
        _secondsLeft = std::min(_secondsLeft, _settings.secondsToGather);
        return;
    }
    if (person.id == 0) {
        const players::PlayerInfo player = _match->Enter(person.brought);
        person.id = player.Id;
        person.player = _match->EntityOf(person.id);
        _broadcaster->Announce(player);
    }
    _broadcaster->SendMatchInfo(person);
}

void MatchRoom::OnReturned(Person& person) {
    _broadcaster->SendReconnect(person, _stage == EStage::Playing  ? net::GameRoomState::InGame
                                        : _stage < EStage::Playing ? net::GameRoomState::WaitForPlayers
                                                                   : net::GameRoomState::Ended);
    if (_stage == EStage::Over) {
        SendEnd(person);
    }
}

bool MatchRoom::OnLoaded(Visitor& visitor, const net::PlayerMatchLoadedDtoC2S&) {
    if (!visitor.person || !_match) {
        return false;
    }
    visitor.person->Reach(EProgress::Loaded);
    IsOver() ? SendEnd(*visitor.person) : _broadcaster->SendNewPlayers(*visitor.person);
    return true;
}

bool MatchRoom::OnStateWanted(Visitor& visitor, const net::ApplyFirstStateDtoS2C& message) {
    constexpr float SecondsToSpare = 0.1f;
    Person* person = visitor.person;
    if (!person || !_match || message.FullWorldStateDto) {
        return false;
    }
    if (message.IsReceived) { // so whatever is asked for from now on is another one
        person->secondsToNextFullState = 0;
        return true;
    }
    if (person->progress < EProgress::Loaded || person->secondsToNextFullState > 0 || IsOver() ||
        !person->fullStates.Take()) {
        return true; // the same question comes again until it is answered
    }
    person->secondsToNextFullState = person->session->GetConnection().AverageRoundTripSeconds() + SecondsToSpare;
    person->Reach(EProgress::Synced);
    _broadcaster->SendEverything(*person);
    if (_stage == EStage::Playing) {
        _broadcaster->SendStart(*person);
    }
    return true;
}

bool MatchRoom::OnInput(Visitor& visitor, const net::PlayerInputMessageDtoC2S& message) {
    if (!visitor.person) {
        return true; // who holds the trigger while coming back: this has overtaken the word that says who it is
    }
    if (!_match) {
        return false;
    }
    visitor.person->OnInput();
    return visitor.person->input.Receive(message);
}

bool MatchRoom::OnDebugCommand(Visitor& visitor, const net::DebugCommandDtoC2S& message) {
    const bool isWelcome = _settings.isForTesters && visitor.person && _stage == EStage::Playing;
    if (!isWelcome || !visitor.debugCommands.Take()) {
        ++_droppedDebugCommands;
        return false;
    }
    const auto& infos = _match->Get<players::IPlayersInfoDatabase>();
    const size_t players = infos.Values().size();
    core::Attempt([&] {
        constexpr float Largest = 10'000; // metres, seconds or health: more has no use, and may not fit elsewhere
        match::DebugCommandHandler(_match->Container()).Do(net::DebugCommandSerializer::Deserialize(message, Largest));
    });
    if (infos.Values().size() > players) {
        _broadcaster->Announce(infos.Values().back());
    }
    return true;
}

bool MatchRoom::TryToAdd(size_t people) {
    const bool hasRoom =
        _match && !IsOver() && !_match->IsNearlyOver() && _match->CountRoom() >= _slots.CountExpected() + people;
    if (hasRoom) {
        _slots.ExpectMore(people);
    }
    return hasRoom;
}

void MatchRoom::Update(float stepSeconds) {
    constexpr int32_t MostFailures = 100;
    if (_failures++ == MostFailures) {
        return Close("The match can't go on"); // and counts as it stood last
    }
    Step(stepSeconds);
    _failures = 0;
}

void MatchRoom::Step(float seconds) {
    _slots.Update(seconds);
    _secondsLeft -= seconds;
    _secondsToHear -= seconds;
    switch (_stage) {
    case EStage::Gathering:
        return Gather();
    case EStage::Loading:
        return Load();
    case EStage::Playing:
        return Play(seconds);
    case EStage::Over:
        return WaitForFarewells();
    case EStage::Closed:
        return;
    }
}

void MatchRoom::Gather() {
    if (_slots.CountExpected() == 0 || _secondsLeft <= 0) {
        _slots.People().empty() ? Close("Nobody has come") : Make();
    }
}

void MatchRoom::Make() {
    Guests guests;
    for (const auto& person : _slots.People()) {
        guests.players.push_back(person->brought);
    }
    _match = std::make_unique<OnlineMatch>(_settings.match, guests, _settings.isForTesters);
    _match->Get<SeenBodies>().OnPlaced.Subscribe(_lifetime, [this] {
        for (const auto& person : _slots.People()) {
            person->input.PlaceHitBoxes(_match->Get<core::EntitiesContext>(), person->player);
        }
    });
    _broadcaster = std::make_unique<MatchBroadcaster>(*_match, _slots, _costs);
    for (int32_t number = 0; const auto& person : _slots.People()) {
        person->id = ++number;
        person->player = _match->EntityOf(person->id);
        _broadcaster->SendMatchInfo(*person);
    }
    _slots.Begin();
    _stage = EStage::Loading;
    _secondsLeft = _settings.secondsToLoad;
}

void MatchRoom::Load() {
    const bool isEachReady = std::ranges::all_of(
        _slots.People(), [](const auto& person) { return !person->session || person->progress >= EProgress::Seeing; });
    if ((_slots.IsAnybodyThere() && isEachReady) || _secondsLeft <= 0) {
        _stage = EStage::Playing;
        _costs.Begin(_slots.Carried());
        for (const auto& person : _slots.People()) {
            if (person->IsSynced()) {
                _broadcaster->SendStart(*person);
            }
        }
    }
}

void MatchRoom::Play(float stepSeconds) {
    const auto step = _costs.Measure(static_cast<size_t>(
        std::ranges::count_if(_slots.People(), [](const auto& person) { return person->session != nullptr; })));
    ReplaceWhoHasLeft();
    auto& seen = _match->Get<SeenBodies>();
    for (const auto& person : _slots.People()) {
        person->isAway |= person->silentSeconds > SecondsOfSilence;
        _match->SetAway(person->player, person->isAway);
        person->input.Apply(_match->Container(), person->player, stepSeconds);
        const bool seesThePast = person->session && !person->isAway;
        seen.SetDelay(person->player, seesThePast ? person->session->GetConnection().AverageRoundTripSeconds() +
                                                        person->input.PictureSeconds()
                                                  : 0);
    }
    _match->EndIfStale();
    _match->Frame(stepSeconds);
    if (_match->IsOver()) {
        return End();
    }
    _broadcaster->SendStep(stepSeconds);
    if (!std::ranges::all_of(_slots.People(), [](const auto& person) { return !person->session && person->hasLeft; })) {
        _secondsLeft = SecondsToRegret; // else nobody will ask how it ended
    } else if (_secondsLeft <= 0) {
        Close("Nobody is here any more");
    }
}

/// One in each step, as making a bot takes as long as all else in it.
void MatchRoom::ReplaceWhoHasLeft() {
    const auto& people = _slots.People();
    for (auto last = people.rbegin(); last != people.rend(); ++last) {
        const auto& person = *last;
        if (!person->session && person->hasLeft && person->absentSeconds > SecondsToRegret) {
            if (const auto bot = _match->Leave(person->id)) {
                _slots.Remove(*person);
                return _broadcaster->Announce(*bot);
            }
        }
    }
}

void MatchRoom::End() {
    _stage = EStage::Over;
    _slots.TakeNobodyElse();
    _secondsLeft = SecondsToHearTheEnd + _settings.secondsToLoad; // who comes last may have to load it yet
    _secondsToHear = SecondsOfFarewell;                           // also of who comes back at once
    for (const auto& person : _slots.People()) {
        if (person->session) {
            SendEnd(*person);
        }
    }
}

void MatchRoom::SendEnd(Person& person) {
    _secondsToHear = SecondsOfFarewell;
    _broadcaster->SendEnd(person);
}

void MatchRoom::WaitForFarewells() {
    const bool hasEverybodyHeard = std::ranges::all_of(_slots.People(), [](const auto& person) {
        return person->session ? person->progress >= EProgress::Loaded
                               : person->hasLeft; // who still loads hears it then
    });
    if ((hasEverybodyHeard && _secondsToHear <= 0) || _secondsLeft <= 0) {
        Close("The match is over");
    }
}

void MatchRoom::Close(const std::string& farewell) {
    const EStage stage = std::exchange(_stage, EStage::Closed);
    if (stage == EStage::Closed) {
        return;
    }
    _slots.TakeNobodyElse();
    _slots.Dismiss(farewell, stage < EStage::Over);
    if (_droppedDebugCommands > 0) {
        core::Logger::LogWarning("Dropped {0} commands of testers at port {1}", _droppedDebugCommands, Port());
    }
    core::Logger::Log(stage >= EStage::Playing ? core::Format("The match at port {0} has ended. {1}: {2}", Port(),
                                                              farewell, _costs.ToText(_slots.Carried()))
                                               : core::Format("There was no match at port {0}. {1}", Port(), farewell),
                      core::LogLevel::Info);
}

} // namespace server
