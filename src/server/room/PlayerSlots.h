#pragma once

#include "core/logging/CountedLog.h"
#include "net/transport/NetPeer.h"
#include "players/registry/PlayerInfo.h"
#include "server/room/ClientInput.h"

namespace server {

/// How far somebody has come in a match. Of a line that was lost remains what its device has loaded.
enum class EProgress {
    Loading,
    Loaded,
    Synced, // has had a full state, and hears all that follows
    Seeing, // has drawn the first frames, which are the slowest
    Playing // has heard that it begins
};

/// Somebody who takes part in a match, whether on a line or not.
struct Participant {
    players::PlayerInfo brought;
    std::string address;                   // without the port
    std::shared_ptr<net::Session> session; // null while nobody is there
    bool hasLeft = false;                  // on purpose
    float absentSeconds = 0;               // since the line has ended
    float silentSeconds = 0;               // since the last input
    bool isAway = false;     // silent for so long that a bot's mind leads the player, until the next input
    std::string proof;       // that somebody is this one; told over the line alone
    std::string formerProof; // of whose program has crashed, or so it seemed
    core::PlayerId id;       // from the match's making on
    core::EntityId player;
    EProgress progress = EProgress::Loading;
    int32_t frames = 0; // since the full state: who plays with a window says something with each that is seen
    size_t knownNewcomers = 0;
    float secondsToNextFullState = 0;
    RateLimiter fullStates{6, 2}; // as nobody dies more often
    ClientInput input;

    void Reach(EProgress step) { progress = std::max(progress, step); }
    bool IsSynced() const { return session && progress >= EProgress::Synced; }
    void OnInput();
};

/// Somebody on a line.
struct ClientConnection {
    std::shared_ptr<net::Session> session;
    Participant* participant = nullptr;                  // until it is known who it is
    std::string proof;                                   // of who it was before
    std::optional<net::PlayerReconnectMessageC2S> claim; // on the former place, while there is no proof
    std::optional<players::PlayerInfo> brings;           // while it isn't clear whether there is a place
    float secondsToSpeak = 5;
    RateLimiter offences{30, 1};
    RateLimiter debugCommands{20, 20};
};

/// Who has which place in a match, and by which line. Whoever is gone is given the place back, by a secret that nobody
/// else knows.
class PlayerSlots final {
public:
    static constexpr float SecondsToCome = 15; // for who was sent here

    /// So many people are sent here. `hasRoom` says whether the match can take one more of them.
    PlayerSlots(net::Transport& transport, const net::EndpointSettings& end, int32_t room, size_t people,
                std::function<bool()> hasRoom);

    /// Somebody is on a line and may be heard.
    core::Event<ClientConnection&> Connected;
    /// Somebody has got a place, and knows nothing of the match.
    core::Event<Participant&> Joined;
    /// Somebody goes on by another line.
    core::Event<Participant&> Returned;

    /// Hands on messages of that kind. What `handle` answers with false, no client of the game would have said.
    template <class T>
    void AddHandler(ClientConnection& client, std::function<bool(ClientConnection&, const T&)> handle) {
        client.session->AddMessageHandler<T>(_lifetime, [&client, handle](const T& message) {
            if (!client.brings && !handle(client, message)) { // else it isn't clear yet for whom this is
                CountOffence(client);
            }
        });
    }
    void Update(float stepSeconds);

    const std::vector<std::unique_ptr<Participant>>& Participants() const { return _participants; }
    void Remove(const Participant& participant);
    bool IsAnybodyThere() const;

    /// How many people haven't come yet.
    size_t CountExpected() const { return _expected.size(); }
    void ExpectMore(size_t people) { _expected.resize(_expected.size() + people, SecondsToCome); }
    /// The match is made: who is late has little time left, and who loses the line keeps the place.
    void Begin();
    /// The match is over. Who has lost the line may yet come back.
    void TakeNobodyElse() { _isOver = true; }

    int32_t Port() const { return _server.Port(); }
    net::Traffic GetTraffic() const { return _server.GetTraffic(); }
    /// Ends all lines. The error is for whom this comes too early, so that nobody calls again and again.
    void Dismiss(const std::string& farewell, bool isTooEarly);

private:
    void OnConnected(const std::shared_ptr<net::Session>& session);
    void OnDisconnected(const net::Session& session, bool isMeant);
    bool OnJoin(ClientConnection& client, const net::JoinMatchDtoC2S& message);
    bool OnProof(ClientConnection& client, const net::ProofDtoA2A& message);
    bool OnReturn(ClientConnection& client, const net::PlayerReconnectMessageC2S& message);

    static void Refuse(ClientConnection& client, net::MorvanthNetworkErrors code, const std::string& text);
    void FindSlot(ClientConnection& client);
    Participant* FindFormer(const std::string& address, const std::string& name) const;
    /// Finds the one whose secret this is; null for nobody's.
    Participant* FindProven(const std::string& proof);
    void AssignSlot(ClientConnection& client, Participant& participant);
    /// Seats somebody who knows nothing of the match.
    void JoinFromScratch(ClientConnection& client, Participant& participant);
    /// Gives back a place, once the visitor has named it and shown the proof.
    void GiveBack(ClientConnection& client);
    static void CountOffence(ClientConnection& client);

    net::Server _server;
    int32_t _room;
    std::function<bool()> _hasRoom;
    std::vector<std::unique_ptr<ClientConnection>> _clients;
    std::vector<std::unique_ptr<Participant>> _participants;
    std::vector<float> _expected; // the seconds that each has left to come
    bool _hasBegun = false;
    bool _isOver = false;
    core::CountedLog _departures;
    core::Lifetime _lifetime;
};

} // namespace server
