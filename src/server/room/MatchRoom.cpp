#include "server/room/MatchRoom.h"

#include "core/logging/Attempt.h"
#include "match/DebugCommandHandler.h"
#include "net/sync/DebugCommandSerializer.h"
#include "players/registry/PlayerServices.h"
#include "server/room/SeenBodies.h"

namespace server {

using net::MorvanthNetworkErrors;
using players::PlayerInfo;

static constexpr float SecondsToCome = 15;        // for the first
static constexpr float SecondsToRegret = 5;       // after which who has left can't come back
static constexpr float SecondsToHearTheEnd = 120; // for who has lost the line
static constexpr float SecondsOfFarewell = 4;     // for whom it was told; more than it takes to miss somebody

static net::EndpointSettings EndOf(const MatchRoomSettings& settings) {
    constexpr size_t mostLines = 100;
    constexpr size_t mostLinesPerAddress = 40; // players behind one router, who may come back before they are missed
    constexpr size_t longestMessage = 64 * 1024;
    constexpr size_t mostWaitingBytes = 512 * 1024;
    return {.application = settings.application,
            .port = settings.port,
            .mostLines = mostLines,
            .mostLinesPerAddress = mostLinesPerAddress,
            .longestMessage = longestMessage,
            .mostWaitingBytes = mostWaitingBytes};
}

MatchRoom::MatchRoom(net::Transport& transport, const MatchRoomSettings& settings)
    : _server(transport, EndOf(settings)),
      _settings(settings),
      _secondsLeft(SecondsToCome),
      _departures(transport.Scheduler(), core::LogLevel::Info) {
    _server.Connected.Subscribe(_lifetime, [this](const auto& session) { OnConnected(session); });
    _server.Disconnected.Subscribe(_lifetime, [this](const auto& session, const std::string& reason) {
        _departures.Log(
            core::Format("{0} has left the match at port {1}: {2}", session->Line().RemoteEndPoint(), Port(), reason));
        OnDisconnected(*session, reason != net::Connection::TimedOut && reason != net::Connection::WasCut);
    });
}

template <class T>
void MatchRoom::Hear(Visitor& visitor, bool (MatchRoom::*handle)(Visitor&, const T&)) {
    visitor.session->AddMessageHandler<T>(_lifetime, [this, &visitor, handle](const T& message) {
        const bool isKnown = !visitor.claimed && !visitor.brings; // for whom this is
        if (isKnown && !(this->*handle)(visitor, message)) {
            Offend(visitor);
        }
    });
}

void MatchRoom::OnConnected(const std::shared_ptr<net::Session>& session) {
    Visitor& visitor = *_visitors.emplace_back(std::make_unique<Visitor>(Visitor{.session = session}));
    Hear(visitor, &MatchRoom::OnJoin);
    Hear(visitor, &MatchRoom::OnReturn);
    Hear(visitor, &MatchRoom::OnLoaded);
    Hear(visitor, &MatchRoom::OnStateWanted);
    Hear(visitor, &MatchRoom::OnInput);
    Hear(visitor, &MatchRoom::OnDebugCommand);
    session->OnUnheard.Subscribe(_lifetime, [this, &visitor] { Offend(visitor); });
}

void MatchRoom::OnDisconnected(const net::Session& session, bool isMeant) {
    for (const auto& person : _people) {
        if (person->session.get() == &session) { // else the person is here by another line
            person->session.reset();
            person->hasLeft = isMeant;
            person->wishes = {};
        }
    }
    std::erase_if(_visitors, [&](const auto& visitor) { return visitor->session.get() == &session; });
    if (_stage == EStage::Gathering) { // and is expected anew
        std::erase_if(_people, [](const auto& person) { return !person->session; });
    }
}

void MatchRoom::Offend(Visitor& visitor) {
    if (!visitor.offences.Take() && visitor.session->Line().IsOpen()) {
        visitor.session->Line().Close("You don't play by the rules");
    }
}

void MatchRoom::Refuse(Visitor& visitor, MorvanthNetworkErrors code, const std::string& text) {
    visitor.session->SendReliableMessageOrdered(net::ErrorDtoS2C{code, text});
    visitor.session->Line().Close(text);
}

bool MatchRoom::OnJoin(Visitor& visitor, const net::JoinMatchDtoC2S& message) {
    if (visitor.person) {
        return false;
    }
    if (message.RoomId != _settings.id) {
        Refuse(visitor, MorvanthNetworkErrors::RoomNotFound, "There is no such match");
        return true;
    }
    visitor.brings = net::ProtocolExtensions::ToClient(message.PlayerInfo.value_or(net::PlayerInfoDto()));
    FindPlace(visitor);
    return true;
}

void MatchRoom::FindPlace(Visitor& visitor) {
    if (IsOver()) {
        return Refuse(visitor, MorvanthNetworkErrors::RoomNotFound, "The match is over");
    }
    const bool isLate = _stage != EStage::Gathering;
    const bool isExpected = isLate ? !_expected.empty() && _match->CountRoom() > 0 : _people.size() < _settings.people;
    Person* former = FindFormer(visitor.session->Line().RemoteAddress(), visitor.brings->Name);
    if (former && former->session) {
        if (!isExpected) {
            return; // it is dead, and will show it in a moment, or belongs to a namesake behind the same router
        }
        former = nullptr;
    }
    const PlayerInfo brought = *std::exchange(visitor.brings, {});
    if (former) {
        Seat(visitor, *former);
        former->hasLoaded = false;
        if (isExpected && isLate) { // the queue has sent one more, who is none
            _expected.erase(_expected.begin());
        }
        if (_match) {
            Tell(*former, _match->InfoFor(former->id));
        }
        return;
    }
    if (!isExpected) {
        return Refuse(visitor, MorvanthNetworkErrors::IllegalServerState, "Nobody else is expected here");
    }
    Person& person = *_people.emplace_back(std::make_unique<Person>(Person{.brought = brought}));
    Seat(visitor, person);
    if (isLate) {
        _expected.erase(_expected.begin());
        EnterLate(person);
    } else {
        _secondsLeft = std::min(_secondsLeft, _settings.secondsToGather);
    }
}

/// Who has lost the line before knowing of a place, or the whole program, and so can't ask for it.
MatchRoom::Person* MatchRoom::FindFormer(const std::string& address, const std::string& name) const {
    Person* found = nullptr;
    for (const auto& person : _people) {
        const bool isThere = person->hasLoaded && person->session;
        if (!isThere && person->address == address && person->brought.Name == name &&
            (!found || !person->session)) { // rather than who is there
            found = person.get();
        }
    }
    return found;
}

void MatchRoom::Seat(Visitor& visitor, Person& person) {
    const std::shared_ptr<net::Session> former = std::exchange(person.session, visitor.session);
    visitor.person = &person;
    person.address = visitor.session->Line().RemoteAddress();
    person.isTold = person.hasBegun = false;
    person.inputs = 0;
    person.silentSeconds = 0;
    person.secondsToNextFullState = 0;
    person.knownNewcomers = 0;
    if (former) { // which is dead, though nobody has noticed yet
        const auto old = std::ranges::find(_visitors, former, [](const auto& other) { return other->session; });
        if (old != _visitors.end()) {
            (*old)->person = nullptr;
        }
        former->Line().Close("You are here by another line");
    }
}

bool MatchRoom::OnReturn(Visitor& visitor, const net::PlayerReconnectMessageC2S& message) {
    if (visitor.person) {
        return false;
    }
    const auto lost = std::ranges::find_if(_people, [&](const auto& person) {
        return person->id == message.PlayerId && person->address == visitor.session->Line().RemoteAddress();
    });
    if (message.RoomId != _settings.id || message.PlayerId == 0 || lost == _people.end()) {
        visitor.session->SendReliableMessageOrdered(
            net::PlayerReconnectMessageS2C{.GameState = net::GameRoomState::Ended});
        Refuse(visitor, MorvanthNetworkErrors::RoomNotFound, "You have no place in this match");
        return true;
    }
    visitor.claimed = lost->get();
    GiveBack(visitor);
    return true;
}

void MatchRoom::GiveBack(Visitor& visitor) {
    constexpr float secondsOfSilence = 1; // whoever plays says something in each frame, and nothing while loading
    Person& person = *visitor.claimed;
    if (person.session && (!person.isTold || person.silentSeconds < secondsOfSilence)) {
        return; // a neighbour behind the same router may want to play in somebody's place
    }
    visitor.claimed = nullptr;
    Seat(visitor, person);
    Tell(person,
         net::PlayerReconnectMessageS2C{.GameState = _stage == EStage::Playing  ? net::GameRoomState::InGame
                                                     : _stage < EStage::Playing ? net::GameRoomState::WaitForPlayers
                                                                                : net::GameRoomState::Ended,
                                        .PlayerInfos = _match->InfoFor(person.id).Players});
    if (_stage == EStage::Over) {
        TellEnd(person);
    }
}

bool MatchRoom::OnLoaded(Visitor& visitor, const net::PlayerMatchLoadedDtoC2S&) {
    if (!visitor.person || !_match) {
        return false;
    }
    visitor.person->hasLoaded = true;
    IsOver() ? TellEnd(*visitor.person) : TellNewcomers(*visitor.person);
    return true;
}

bool MatchRoom::OnStateWanted(Visitor& visitor, const net::ApplyFirstStateDtoS2C& message) {
    constexpr float secondsToSpare = 0.1f;
    Person* person = visitor.person;
    if (!person || !_match || message.FullWorldStateDto) {
        return false;
    }
    if (message.IsReceived) { // so whatever is asked for from now on is another one
        person->secondsToNextFullState = 0;
        return true;
    }
    if (!person->hasLoaded || person->secondsToNextFullState > 0 || IsOver() || !person->fullStates.Take()) {
        return true; // the same question comes again until it is answered
    }
    person->secondsToNextFullState = person->session->Line().AverageRoundTripSeconds() + secondsToSpare;
    person->isTold = true;
    TellEverything(*person);
    if (_stage == EStage::Playing) {
        TellStart(*person);
    }
    return true;
}

void MatchRoom::TellEverything(Person& person) {
    Tell(person, net::ApplyFirstStateDtoS2C{.PlayerId = person.id.Value, .FullWorldStateDto = _match->FullState()});
    Tell(person, _match->Standing());
}

bool MatchRoom::OnInput(Visitor& visitor, const net::PlayerInputMessageDtoC2S& message) {
    if (!visitor.person) {
        return true; // who holds the trigger while coming back: this has overtaken the word that says who it is
    }
    if (!_match) {
        return false;
    }
    visitor.person->silentSeconds = 0;
    visitor.person->inputs += visitor.person->isTold ? 1 : 0;
    return visitor.person->wishes.Hear(message);
}

bool MatchRoom::OnDebugCommand(Visitor& visitor, const net::DebugCommandDtoC2S& message) {
    const bool isWelcome = _settings.isForTesters && visitor.person && _stage == EStage::Playing;
    if (!isWelcome || !visitor.debugCommands.Take()) {
        ++_droppedDebugCommands;
        return false;
    }
    const auto& infos = _match->Get<players::IPlayersInfoDatabase>();
    const size_t players = infos.Values().size();
    core::Attempt(
        [&] { match::DebugCommandHandler(_match->Container()).Do(net::DebugCommandSerializer::Deserialize(message)); });
    if (infos.Values().size() > players) {
        Announce(infos.Values().back());
    }
    return true;
}

bool MatchRoom::TryToAdd() {
    const bool hasRoom = _match && !IsOver() && !_match->IsNearlyOver() && _match->CountRoom() > _expected.size();
    if (hasRoom) {
        _expected.push_back(SecondsToCome);
    }
    return hasRoom;
}

void MatchRoom::Update(float stepSeconds) {
    WatchTimes(stepSeconds);
    _secondsLeft -= stepSeconds;
    _secondsToHear -= stepSeconds;
    switch (_stage) {
    case EStage::Gathering:
        if (_people.size() >= _settings.people || _secondsLeft <= 0) {
            _people.empty() ? Close("Nobody has come") : Make();
        }
        return;
    case EStage::Loading: {
        constexpr int32_t slowFrames = 5; // the first in which a device draws everybody
        const bool isEachReady = IsEach([](const Person& person) { return person.inputs > slowFrames; });
        if ((IsAnybodyThere() && isEachReady) || _secondsLeft <= 0) {
            _stage = EStage::Playing;
            _costs.Begin(_server.Carried());
            for (const auto& person : _people) {
                if (person->session && person->isTold) {
                    TellStart(*person);
                }
            }
        }
        return;
    }
    case EStage::Playing:
        return Play(stepSeconds);
    case EStage::Over: {
        const bool hasEverybodyHeard = std::ranges::all_of(_people, [](const auto& person) {
            return person->session ? person->hasLoaded : person->hasLeft; // who still loads hears it then
        });
        const bool isDone = (hasEverybodyHeard && _secondsToHear <= 0) || _secondsLeft <= 0;
        return isDone ? Close("The match is over") : void();
    }
    case EStage::Closed:
        return;
    }
}

void MatchRoom::WatchTimes(float stepSeconds) {
    for (const auto& person : _people) {
        person->silentSeconds += stepSeconds;
        person->secondsToNextFullState -= stepSeconds;
        person->fullStates.Refill(stepSeconds);
    }
    for (const auto& visitor : _visitors) {
        visitor->offences.Refill(stepSeconds);
        visitor->debugCommands.Refill(stepSeconds);
        visitor->secondsToSpeak -= stepSeconds;
        if (visitor->person || !visitor->session->Line().IsOpen()) {
            continue;
        }
        if (visitor->secondsToSpeak < 0) {
            visitor->claimed || visitor->brings
                ? Refuse(*visitor, MorvanthNetworkErrors::IllegalServerState, "Somebody else has that place")
                : visitor->session->Line().Close("You say nothing");
        } else if (visitor->claimed) {
            GiveBack(*visitor);
        } else if (visitor->brings) {
            FindPlace(*visitor);
        }
    }
    std::erase_if(_expected, [=](float& seconds) { return (seconds -= stepSeconds) < 0; });
}

void MatchRoom::Make() {
    Guests guests;
    for (const auto& person : _people) {
        guests.players.push_back(person->brought);
    }
    _match = std::make_unique<OnlineMatch>(_settings.match, guests, _settings.isForTesters);
    _match->Get<SeenBodies>().OnPlaced.Subscribe(_lifetime, [this] {
        for (const auto& person : _people) {
            person->wishes.PlaceHitBoxes(_match->Get<core::EntitiesContext>(), person->player);
        }
    });
    _match->OnRecord().Subscribe(_lifetime, [this](const net::EntityRecord& record) { TellRecord(record); });
    for (size_t i = 0; i < _people.size(); ++i) {
        Person& person = *_people[i];
        person.id = static_cast<int32_t>(i + 1);
        person.player = _match->EntityOf(person.id);
        Tell(person, _match->InfoFor(person.id));
    }
    if (_people.size() < _settings.people) { // who may still be on their way
        _expected.assign(_settings.people - _people.size(), SecondsToCome);
    }
    _stage = EStage::Loading;
    _secondsLeft = _settings.secondsToLoad;
}

void MatchRoom::EnterLate(Person& person) {
    const PlayerInfo player = _match->Enter(person.brought);
    person.id = player.Id;
    person.player = _match->EntityOf(person.id);
    person.knownNewcomers = _newcomers.size() + 1;
    Tell(person, _match->InfoFor(person.id));
    Announce(player);
}

void MatchRoom::ReplaceWhoHasLeft() {
    for (size_t i = _people.size(); i > 0; --i) {
        const Person& person = *_people[i - 1];
        if (!person.session && person.hasLeft && person.silentSeconds > SecondsToRegret) {
            if (const auto bot = _match->Leave(person.id)) {
                _match->Get<SeenBodies>().SetDelay(person.player, 0);
                _people.erase(_people.begin() + static_cast<std::ptrdiff_t>(i - 1));
                Announce(*bot);
            }
        }
    }
}

void MatchRoom::Announce(const PlayerInfo& newcomer) {
    _newcomers.push_back(newcomer);
    _newcomers.back().Type = players::EPlayerType::Remote; // for all others
    for (const auto& other : _people) {
        if (other->session && other->hasLoaded) {
            TellNewcomers(*other);
            if (other->isTold) { // the place begins anew, in many ways
                TellEverything(*other);
            }
        }
    }
}

void MatchRoom::TellNewcomers(Person& person) {
    const auto& match = _match->Get<players::MatchInfo>();
    for (; person.knownNewcomers < _newcomers.size(); ++person.knownNewcomers) {
        const PlayerInfo& newcomer = _newcomers[person.knownNewcomers];
        if (newcomer.Id != person.id) {
            Tell(person, net::EnterPlayerInfoDtoS2C{.RandomSeed = match.RandomSeed,
                                                    .NewPlayer = net::ProtocolExtensions::ToDto(newcomer),
                                                    .GameMode = static_cast<int32_t>(match.GameMode),
                                                    .GameSubMode = static_cast<int32_t>(match.GameSubMode),
                                                    .Scene = static_cast<int32_t>(match.Scene),
                                                    .Duration = match.Duration});
        }
    }
}

void MatchRoom::TellStart(Person& person) {
    if (!std::exchange(person.hasBegun, true)) {
        Tell(person, net::PlayerMatchStartDtoS2C());
    }
}

void MatchRoom::Play(float stepSeconds) {
    const auto step = _costs.Measure(static_cast<size_t>(
        std::ranges::count_if(_people, [](const auto& person) { return person->session != nullptr; })));
    auto& seen = _match->Get<SeenBodies>();
    for (const auto& person : _people) {
        person->wishes.Fulfil(_match->Container(), person->player, stepSeconds);
        if (person->session) {
            seen.SetDelay(person->player,
                          person->session->Line().AverageRoundTripSeconds() + person->wishes.PictureSeconds());
        }
    }
    _secondsToMatchState -= stepSeconds;
    ReplaceWhoHasLeft();
    _match->EndIfStale();
    _match->Frame(stepSeconds);
    if (_match->IsOver()) {
        return End();
    }
    TellAll(_match->State(), net::EDelivery::UnreliableSequenced);
    if ((_secondsToStanding -= stepSeconds) <= 0) {
        constexpr float secondsBetweenStandings = 0.2f;
        _secondsToStanding = secondsBetweenStandings;
        if (const net::TickRecordDtoS2C standing = _match->NewStanding(); !standing.SyncData->empty()) {
            TellAll(standing);
        }
    }
    if (!std::ranges::all_of(_people, [](const auto& person) { return !person->session && person->hasLeft; })) {
        _secondsLeft = SecondsToRegret; // else nobody will ask how it ended
    } else if (_secondsLeft <= 0) {
        Close("Nobody is here any more");
    }
}

void MatchRoom::TellRecord(const net::EntityRecord& record) {
    if (IsWorthTelling(record)) {
        std::visit([this](const auto& one) { TellAll(one); }, record);
    }
}

bool MatchRoom::IsWorthTelling(const net::EntityRecord& record) {
    if (const auto* match = std::get_if<net::MatchStateDtoS2C>(&record)) {
        constexpr float secondsBetweenClocks = 1; // each device has one of its own, which is seldom wrong
        const bool isNew = std::exchange(_toldState, match->GameplayFsmState) != match->GameplayFsmState;
        if (match->GameplayFsmState == static_cast<int32_t>(match::EGameplayState::GameOver) ||
            (!isNew && _secondsToMatchState > 0)) {
            return false; // the result comes before the end
        }
        _secondsToMatchState = secondsBetweenClocks;
    }
    if (std::holds_alternative<net::TickRecordDtoS2C>(record)) {
        return false; // scores and points change all the time, and are told more seldom
    }
    if (const auto* arms = std::get_if<net::ArmsContextDtoS2C>(&record)) {
        const auto state = static_cast<weapons::EArmsState>(arms->CurrentState);
        return state == weapons::EArmsState::Attack || state == weapons::EArmsState::Reloading; // the rest follows
    }
    return true;
}

void MatchRoom::End() {
    _stage = EStage::Over;
    _secondsLeft = SecondsToHearTheEnd;
    _secondsToHear = SecondsOfFarewell; // also of who comes back at once
    for (const auto& person : _people) {
        if (person->session) {
            TellEnd(*person);
        }
    }
}

void MatchRoom::TellEnd(Person& person) {
    _secondsToHear = SecondsOfFarewell;
    const match::GameOverInfo result = _match->Result();
    Tell(person, _match->Standing());
    Tell(person, net::GameEndedMessageDtoS2C{static_cast<int32_t>(result.WinnerTeam),
                                             static_cast<int32_t>(result.GameOverType)});
    Tell(person, net::MatchStateDtoS2C{_match->Get<match::MatchStanding>().SecondsLeft,
                                       static_cast<int32_t>(match::EGameplayState::GameOver)});
}

void MatchRoom::Close(const std::string& farewell) {
    const EStage stage = std::exchange(_stage, EStage::Closed);
    if (stage == EStage::Closed) {
        return;
    }
    if (stage < EStage::Over) { // so that nobody calls again and again
        for (const auto& visitor : _visitors) {
            visitor->session->SendReliableMessageOrdered(
                net::ErrorDtoS2C{MorvanthNetworkErrors::RoomNotFound, farewell});
        }
    }
    _server.Disconnect(farewell);
    if (_droppedDebugCommands > 0) {
        core::Logger::LogWarning("Dropped {0} commands of testers at port {1}", _droppedDebugCommands, Port());
    }
    core::Logger::Log(_match ? core::Format("The match at port {0} has ended. {1}: {2}", Port(), farewell,
                                            _costs.ToText(_server.Carried()))
                             : core::Format("There was no match at port {0}. {1}", Port(), farewell),
                      core::LogLevel::Info);
}

template <class T>
void MatchRoom::TellAll(const T& message, net::EDelivery delivery) {
    _broadcast.Prepare(message, delivery);
    for (const auto& person : _people) {
        if (person->session && person->isTold) {
            _broadcast.SendTo(*person->session);
            delivery == net::EDelivery::UnreliableSequenced ? _costs.OnState(_broadcast.Size()) : _costs.OnMessage();
        }
    }
}

template <class F>
bool MatchRoom::IsEach(F condition) const {
    return std::ranges::all_of(_people, [&](const auto& person) { return !person->session || condition(*person); });
}

bool MatchRoom::IsAnybodyThere() const {
    return std::ranges::any_of(_people, [](const auto& person) { return person->session != nullptr; });
}

} // namespace server
