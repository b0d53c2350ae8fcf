#include "server/room/MatchBroadcaster.h"

namespace server {

MatchBroadcaster::MatchBroadcaster(OnlineMatch& match, const PlayerSlots& slots, MatchCosts& costs)
    : _match(match), _slots(slots), _costs(costs) {
    match.OnRecord().Subscribe(_lifetime, [this](const net::EntityRecord& record) {
        if (ShouldSend(record)) {
            std::visit([this](const auto& one) { SendToAll(one); }, record);
        }
    });
}

void MatchBroadcaster::SendMatchInfo(Person& person) {
    person.knownNewcomers = _newcomers.size();
    Send(person, net::ProofDtoA2A{person.proof});
    Send(person, _match.InfoFor(person.id));
}

void MatchBroadcaster::SendNewPlayers(Person& person) {
    const auto& match = _match.Get<players::MatchInfo>();
    for (; person.knownNewcomers < _newcomers.size(); ++person.knownNewcomers) {
        const players::PlayerInfo& newcomer = _newcomers[person.knownNewcomers];
        if (newcomer.Id != person.id) {
            Send(person, net::EnterPlayerInfoDtoS2C{.RandomSeed = match.RandomSeed,
                                                    .NewPlayer = net::ProtocolExtensions::ToDto(newcomer),
                                                    .GameMode = static_cast<int32_t>(match.GameMode),
                                                    .GameSubMode = static_cast<int32_t>(match.GameSubMode),
                                                    .Scene = static_cast<int32_t>(match.Scene),
                                                    .Duration = match.Duration});
        }
    }
}

void MatchBroadcaster::SendEverything(Person& person) {
    SendFullState(person);
    Send(person, _match.Status());
}

void MatchBroadcaster::SendFullState(Person& person) {
    Send(person, net::ApplyFirstStateDtoS2C{.PlayerId = person.id.Value, .FullWorldStateDto = _match.FullState()});
}

void MatchBroadcaster::SendStart(Person& person) {
    if (person.progress < EProgress::Playing) {
        person.progress = EProgress::Playing;
        Send(person, net::PlayerMatchStartDtoS2C());
    }
}

void MatchBroadcaster::SendReconnect(Person& person, net::GameRoomState state) {
    Send(person, net::PlayerReconnectMessageS2C{.GameState = state, .PlayerInfos = _match.InfoFor(person.id).Players});
}

void MatchBroadcaster::SendEnd(Person& person) {
    const match::GameOverInfo result = _match.Result();
    Send(person, _match.Status());
    if (!person.IsSynced() && person.fullStates.Take()) { // whose match has nobody in it yet who could be paid
        SendFullState(person);
    }
    Send(person, net::GameEndedMessageDtoS2C{static_cast<int32_t>(result.WinnerTeam),
                                             static_cast<int32_t>(result.GameOverType)});
    Send(person, net::MatchStateDtoS2C{_match.Get<match::MatchStatus>().SecondsLeft,
                                       static_cast<int32_t>(match::EGameplayState::GameOver)});
}

void MatchBroadcaster::Announce(const players::PlayerInfo& newcomer) {
    _newcomers.push_back(newcomer);
    _newcomers.back().Type = players::EPlayerType::Remote; // for all others
    for (const auto& other : _slots.People()) {
        if (other->session && other->progress >= EProgress::Loaded) {
            SendNewPlayers(*other);
            if (other->IsSynced()) { // the place begins anew, in many ways
                SendEverything(*other);
            }
        }
    }
}

void MatchBroadcaster::SendStep(float stepSeconds) {
    constexpr float SecondsBetweenStatuses = 0.2f;
    _secondsToMatchState -= stepSeconds;
    SendToAll(_match.State(), net::EDelivery::UnreliableSequenced);
    if ((_secondsToStatus -= stepSeconds) <= 0) {
        _secondsToStatus = SecondsBetweenStatuses;
        if (const net::TickRecordDtoS2C matchStatus = _match.StatusChanges(); !matchStatus.SyncData->empty()) {
            SendToAll(matchStatus);
        }
    }
}

bool MatchBroadcaster::ShouldSend(const net::EntityRecord& record) {
    if (const auto* match = std::get_if<net::MatchStateDtoS2C>(&record)) {
        constexpr float SecondsBetweenClocks = 1; // each device has one of its own, which is seldom wrong
        constexpr float SecondsToRun = 0.2f;      // until a clock that was set is seen to run
        const bool isSetAnew = match->Timer > _sentSeconds || (match->Timer < 0 && _sentSeconds >= 0); // or stopped
        const bool isNew = _sentState != match->GameplayFsmState || isSetAnew;
        if (match->GameplayFsmState == static_cast<int32_t>(match::EGameplayState::GameOver) ||
            (!isNew && _secondsToMatchState > 0)) {
            return false; // the result comes before the end
        }
        _sentState = match->GameplayFsmState;
        _sentSeconds = match->Timer;
        _secondsToMatchState = isSetAnew ? SecondsToRun : SecondsBetweenClocks;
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

template <class T>
void MatchBroadcaster::SendToAll(const T& message, net::EDelivery delivery) {
    _broadcast.Prepare(message, delivery);
    for (const auto& person : _slots.People()) {
        if (person->IsSynced()) {
            _broadcast.SendTo(*person->session);
            delivery == net::EDelivery::UnreliableSequenced ? _costs.OnState(_broadcast.Size()) : _costs.OnMessage();
        }
    }
}

} // namespace server
