#include "server/room/PlayerSlots.h"

#include "core/text/Format.h"
#include "net/sync/Conversions.h"

#include <boost/uuid/uuid_generators.hpp>
#include <boost/uuid/uuid_io.hpp>

#include <limits>

namespace server {

using net::MorvanthNetworkErrors;

void Participant::OnInput() {
    constexpr int32_t SlowFrames = 5; // number of frames after loading that take longer than usual
    silentSeconds = 0;
    isAway = false;
    if (progress == EProgress::Synced && ++frames > SlowFrames) {
        progress = EProgress::Seeing;
    }
}

/// Whether the connection was lost. Only players who leave on purpose give up their slot.
static bool IsLoss(const std::string& reason) {
    using net::Connection;
    return reason == Connection::TimedOut || reason == Connection::ClosedByPeer || reason == Connection::ProgramEnded;
}

PlayerSlots::PlayerSlots(net::Transport& transport, const net::EndpointSettings& end, int32_t room, size_t people,
                         std::function<bool()> hasRoom)
    : _server(transport, end),
      _room(room),
      _hasRoom(std::move(hasRoom)),
      _expected(people, std::numeric_limits<float>::infinity()),
      _departures(transport.Scheduler(), core::LogLevel::Info) {
    _server.Connected.Subscribe(_lifetime, [this](const auto& session) { OnConnected(session); });
    _server.Disconnected.Subscribe(_lifetime, [this](const auto& session, const std::string& reason) {
        _departures.Log(core::Format("{0} left the match on port {1}: {2}", session->GetConnection().RemoteEndPoint(),
                                     Port(), reason));
        OnDisconnected(*session, !IsLoss(reason));
    });
}

void PlayerSlots::OnConnected(const std::shared_ptr<net::Session>& session) {
    ClientConnection& client =
        *_clients.emplace_back(std::make_unique<ClientConnection>(ClientConnection{.session = session}));
    AddHandler<net::JoinMatchDtoC2S>(
        client, [this](ClientConnection& who, const auto& message) { return OnJoin(who, message); });
    AddHandler<net::ProofDtoA2A>(client,
                                 [this](ClientConnection& who, const auto& message) { return OnProof(who, message); });
    AddHandler<net::PlayerReconnectMessageC2S>(
        client, [this](ClientConnection& who, const auto& message) { return OnReturn(who, message); });
    session->OnUnhandled.Subscribe(_lifetime, [&client] { CountViolation(client); });
    Connected(client);
}

void PlayerSlots::OnDisconnected(const net::Session& session, bool isIntentional) {
    for (const auto& participant : _participants) {
        if (participant->session.get() == &session) { // otherwise the player already uses another connection
            participant->session.reset();
            participant->hasLeft = isIntentional;
            participant->absentSeconds = 0;
            participant->input.OnDisconnected();
        }
    }
    std::erase_if(_clients, [&](const auto& client) { return client->session.get() == &session; });
    if (!_hasBegun) {
        const size_t gone = std::erase_if(_participants, [](const auto& participant) { return !participant->session; });
        _expected.resize(_expected.size() + gone, std::numeric_limits<float>::infinity());
    }
}

void PlayerSlots::Begin() {
    _hasBegun = true;
    std::ranges::fill(_expected, SecondsToArrive);
}

void PlayerSlots::CountViolation(ClientConnection& client) {
    if (!client.violations.Take() && client.session->GetConnection().IsOpen()) {
        client.session->GetConnection().Close("Too many invalid messages");
    }
}

void PlayerSlots::Refuse(ClientConnection& client, MorvanthNetworkErrors code, const std::string& text) {
    client.session->SendReliableMessageOrdered(net::ErrorDtoS2C{code, text});
    client.session->GetConnection().Close(text);
}

bool PlayerSlots::OnJoin(ClientConnection& client, const net::JoinMatchDtoC2S& message) {
    if (client.participant) {
        return false;
    }
    if (message.RoomId != _room) {
        Refuse(client, MorvanthNetworkErrors::RoomNotFound, "Match not found");
        return true;
    }
    if (!client.proof.empty()) {
        Participant* participant = FindProven(client.proof);
        participant ? JoinFromScratch(client, *participant)
                    : Refuse(client, MorvanthNetworkErrors::RoomNotFound, "You have no slot in this match");
        return true;
    }
    client.pendingInfo = net::ProtocolExtensions::ToClient(message.PlayerInfo.value_or(net::PlayerInfoDto()));
    FindSlot(client);
    return true;
}

void PlayerSlots::FindSlot(ClientConnection& client) {
    if (_isOver) {
        return Refuse(client, MorvanthNetworkErrors::RoomNotFound, "The match is over");
    }
    const bool isExpected = !_expected.empty() && _hasRoom();
    Participant* former = FindFormer(client.session->GetConnection().RemoteAddress(), client.pendingInfo->Name);
    // The old connection is dead, or belongs to another player with the same name and address.
    if (former && former->session) {
        constexpr float MarginSeconds = 1;
        const bool hasPlayed = former->progress >= EProgress::Loaded;
        if (!isExpected || (hasPlayed && client.secondsToIdentify > MarginSeconds)) {
            return; // waits, because a dead connection is noticed within moments
        }
        former = nullptr;
    }
    // A client that has loaded the match has received the secret that identifies its player, and would have used it to
    // return.
    const bool hasLoadedBefore = former && former->progress >= EProgress::Loaded;
    // Without the secret, a player who was disconnected gets a new slot. They may already have been rewarded for the
    // old one, and mustn't be rewarded for it twice.
    if (hasLoadedBefore && !former->hasLeft) {
        former = nullptr;
    }
    if ((!former || hasLoadedBefore) && !isExpected) {
        client.pendingInfo.reset();
        return Refuse(client, MorvanthNetworkErrors::IllegalServerState, "No more players are expected");
    }
    if (isExpected) { // this applies to returning players as well, because the queue counts them as new ones
        _expected.erase(_expected.begin());
    }
    const players::PlayerInfo submitted = *std::exchange(client.pendingInfo, {});
    Participant& participant =
        former ? *former
               : *_participants.emplace_back(std::make_unique<Participant>(Participant{.submitted = submitted}));
    if (participant.previousProof.empty()) {
        participant.previousProof = participant.proof;
    }
    participant.proof = boost::uuids::to_string(boost::uuids::random_generator()());
    JoinFromScratch(client, participant);
}

void PlayerSlots::JoinFromScratch(ClientConnection& client, Participant& participant) {
    AssignSlot(client, participant);
    participant.progress = EProgress::Loading;
    participant.input = {}; // the restarted program's clock starts from zero
    Joined(participant);
}

Participant* PlayerSlots::FindProven(const std::string& proof) {
    const auto found = std::ranges::find_if(_participants, [&](const auto& participant) {
        return participant->id != 0 && (proof == participant->proof || proof == participant->previousProof);
    });
    if (found == _participants.end()) {
        return nullptr;
    }
    Participant& participant = **found;
    if (proof == participant.previousProof) { // somebody with the same name has taken the slot in the meantime
        participant.proof = std::exchange(participant.previousProof, {});
    }
    return &participant;
}

/// Finds the slot of a player who can't prove who they are: their connection was lost before they received the secret,
/// or the program lost everything it had stored.
Participant* PlayerSlots::FindFormer(const std::string& address, const std::string& name) const {
    Participant* found = nullptr;
    constexpr float SecondsUntilAway = 0.5f; // longer than any gap between two inputs
    for (const auto& participant : _participants) {
        const bool isActive = participant->session && participant->progress >= EProgress::Loaded &&
                              participant->silentSeconds < SecondsUntilAway;
        if (!isActive && participant->address == address && participant->submitted.Name == name &&
            (!found || !participant->session)) { // prefer slots without a connection
            found = participant.get();
        }
    }
    return found;
}

void PlayerSlots::AssignSlot(ClientConnection& client, Participant& participant) {
    const std::shared_ptr<net::Session> former = std::exchange(participant.session, client.session);
    participant.input.OnDisconnected(); // in case the loss of the former connection hasn't been noticed yet
    client.participant = &participant;
    client.session->GetConnection().Protect();
    participant.address = client.session->GetConnection().RemoteAddress();
    participant.progress = std::min(participant.progress, EProgress::Loaded);
    participant.frames = 0;
    participant.silentSeconds = 0;
    participant.secondsToNextFullState = 0;
    participant.knownNewcomers = 0;
    // `former` belongs to another instance of the game run by the same player, or is a dead connection that hasn't been
    // noticed yet.
    if (former) {
        const auto old = std::ranges::find(_clients, former, [](const auto& other) { return other->session; });
        if (old != _clients.end()) {
            (*old)->participant = nullptr;
            // After any other error code, the old client would reconnect at once, and the two clients would keep taking
            // the slot from each other.
            Refuse(**old, MorvanthNetworkErrors::InvalidProtocolError, "You have joined from another connection");
        }
    }
}

bool PlayerSlots::OnProof(ClientConnection& client, const net::ProofDtoA2A& message) {
    client.proof = message.Proof.value_or("");
    if (client.participant || client.proof.empty()) {
        return false;
    }
    ReturnSlot(client);
    return true;
}

bool PlayerSlots::OnReturn(ClientConnection& client, const net::PlayerReconnectMessageC2S& message) {
    if (client.participant) {
        return false;
    }
    client.claim = message;
    ReturnSlot(client);
    return true;
}

void PlayerSlots::ReturnSlot(ClientConnection& client) {
    if (!client.claim || client.proof.empty()) {
        return;
    }
    Participant* participant = client.claim->RoomId == _room ? FindProven(client.proof) : nullptr;
    if (!participant) {
        client.session->SendReliableMessageOrdered(
            net::PlayerReconnectMessageS2C{.GameState = net::GameRoomState::Ended});
        return Refuse(client, MorvanthNetworkErrors::RoomNotFound, "You have no slot in this match");
    }
    AssignSlot(client, *participant);
    Returned(*participant);
}

void PlayerSlots::Update(float stepSeconds) {
    for (const auto& participant : _participants) {
        participant->absentSeconds += stepSeconds;
        participant->silentSeconds += stepSeconds;
        participant->secondsToNextFullState -= stepSeconds;
        participant->fullStates.Refill(stepSeconds);
    }
    for (const auto& client : _clients) {
        client->violations.Refill(stepSeconds);
        client->debugCommands.Refill(stepSeconds);
        client->secondsToIdentify -= stepSeconds;
        if (client->participant || !client->session->GetConnection().IsOpen()) {
            continue;
        }
        if (client->secondsToIdentify < 0) {
            client->pendingInfo
                ? Refuse(*client, MorvanthNetworkErrors::IllegalServerState, "No free slot in this match")
                : client->session->GetConnection().Close("No request to join received");
        } else if (client->pendingInfo) {
            FindSlot(*client);
        }
    }
    std::erase_if(_expected, [=](float& seconds) { return (seconds -= stepSeconds) < 0; });
}

void PlayerSlots::Remove(const Participant& participant) {
    std::erase_if(_participants, [&](const auto& other) { return other.get() == &participant; });
}

bool PlayerSlots::HasConnectedPlayers() const {
    return std::ranges::any_of(_participants, [](const auto& participant) { return participant->session != nullptr; });
}

void PlayerSlots::DisconnectAll(const std::string& reason, bool isTooEarly) {
    if (isTooEarly) {
        for (const auto& client : _clients) {
            client->session->SendReliableMessageOrdered(net::ErrorDtoS2C{MorvanthNetworkErrors::RoomNotFound, reason});
        }
    }
    _server.Disconnect(reason);
}

} // namespace server
