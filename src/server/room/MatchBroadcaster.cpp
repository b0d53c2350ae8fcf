#include "server/room/MatchBroadcaster.h"

namespace server {

MatchBroadcaster::MatchBroadcaster(OnlineMatch& match, const PlayerSlots& slots, MatchResourceUsage& usage)
    : _match(match), _slots(slots), _usage(usage) {
    match.OnRecord().Subscribe(_lifetime, [this](const net::EntityRecord& record) {
        if (ShouldSend(record)) {
            std::visit([this](const auto& one) { SendToAll(one); }, record);
        }
    });
}

void MatchBroadcaster::SendMatchInfo(Participant& participant) {
    participant.knownNewcomers = _newcomers.size();
    Send(participant, net::ProofDtoA2A{participant.proof});
    Send(participant, _match.InfoFor(participant.id));
}

void MatchBroadcaster::SendNewPlayers(Participant& participant) {
    const auto& match = _match.Get<players::MatchInfo>();
    for (; participant.knownNewcomers < _newcomers.size(); ++participant.knownNewcomers) {
        const players::PlayerInfo& newcomer = _newcomers[participant.knownNewcomers];
        if (newcomer.Id != participant.id) {
            Send(participant, net::EnterPlayerInfoDtoS2C{.RandomSeed = match.RandomSeed,
                                                         .NewPlayer = net::ProtocolExtensions::ToDto(newcomer),
                                                         .GameMode = static_cast<int32_t>(match.GameMode),
                                                         .GameSubMode = static_cast<int32_t>(match.GameSubMode),
                                                         .Scene = static_cast<int32_t>(match.Scene),
                                                         .Duration = match.Duration});
        }
    }
}

void MatchBroadcaster::SendEverything(Participant& participant) {
    SendFullState(participant);
    Send(participant, _match.Status());
}

void MatchBroadcaster::SendFullState(Participant& participant) {
    Send(participant,
         net::ApplyFirstStateDtoS2C{.PlayerId = participant.id.Value, .FullWorldStateDto = _match.FullState()});
}

void MatchBroadcaster::SendStart(Participant& participant) {
    if (participant.progress < EProgress::Playing) {
        participant.progress = EProgress::Playing;
        Send(participant, net::PlayerMatchStartDtoS2C());
    }
}

void MatchBroadcaster::SendReconnect(Participant& participant, net::GameRoomState state) {
    Send(participant,
         net::PlayerReconnectMessageS2C{.GameState = state, .PlayerInfos = _match.InfoFor(participant.id).Players});
}

void MatchBroadcaster::SendEnd(Participant& participant) {
    const match::GameOverInfo result = _match.Result();
    Send(participant, _match.Status());
    if (!participant.IsSynced() &&
        participant.fullStates.Take()) { // clients need the players' state to work out the rewards
        SendFullState(participant);
    }
    Send(participant, net::GameEndedMessageDtoS2C{static_cast<int32_t>(result.WinnerTeam),
                                                  static_cast<int32_t>(result.GameOverType)});
    Send(participant, net::MatchStateDtoS2C{_match.Get<match::MatchStatus>().SecondsLeft,
                                            static_cast<int32_t>(match::EGameplayState::GameOver)});
}

void MatchBroadcaster::Announce(const players::PlayerInfo& newcomer) {
    _newcomers.push_back(newcomer);
    _newcomers.back().Type = players::EPlayerType::Remote; // as seen by every other client
    for (const auto& other : _slots.Participants()) {
        if (other->session && other->progress >= EProgress::Loaded) {
            SendNewPlayers(*other);
            if (other->IsSynced()) {
                // Taking over a slot resets much of the player's state, so clients need the full state again.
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
        constexpr float SecondsBetweenClocks = 1; // clients run their own clocks, which rarely drift
        // A clock that has been set is sent again shortly afterwards, so that clients can tell whether it is running.
        constexpr float SecondsToRun = 0.2f;
        constexpr float MaxCountdown = 1.5f * SecondsBetweenClocks; // more than it can count down between two records
        // Whether the clock has been set to another time, or has stopped.
        const bool isReset = match->Timer > _sentSeconds || match->Timer < _sentSeconds - MaxCountdown ||
                             (match->Timer < 0 && _sentSeconds >= 0);
        const bool isNew = _sentState != match->GameplayFsmState || isReset;
        if (match->GameplayFsmState == static_cast<int32_t>(match::EGameplayState::GameOver) ||
            (!isNew && _secondsToMatchState > 0)) {
            return false; // SendEnd sends the final state, after the result; an unchanged clock can wait
        }
        _sentState = match->GameplayFsmState;
        _sentSeconds = match->Timer;
        _secondsToMatchState = isReset ? SecondsToRun : SecondsBetweenClocks;
    }
    if (std::holds_alternative<net::TickRecordDtoS2C>(record)) {
        return false; // scores and objectives change constantly; SendStep sends them less often
    }
    if (const auto* arms = std::get_if<net::ArmsContextDtoS2C>(&record)) {
        const auto state = static_cast<weapons::EArmsState>(arms->CurrentState);
        // Clients derive the other states.
        return state == weapons::EArmsState::Attack || state == weapons::EArmsState::Reloading;
    }
    return true;
}

template <class T>
void MatchBroadcaster::SendToAll(const T& message, net::EDelivery delivery) {
    _broadcast.Prepare(message, delivery);
    for (const auto& participant : _slots.Participants()) {
        if (participant->IsSynced()) {
            _broadcast.SendTo(*participant->session);
            delivery == net::EDelivery::UnreliableSequenced ? _usage.OnState(_broadcast.Size()) : _usage.OnMessage();
        }
    }
}

} // namespace server
