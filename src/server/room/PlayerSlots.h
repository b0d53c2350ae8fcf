#pragma once

#include "core/logging/RateLimitedLog.h"
#include "net/transport/NetPeer.h"
#include "players/registry/PlayerInfo.h"
#include "server/room/ClientInput.h"

namespace server {

/// How far a client has got in joining the match. A client that reconnects falls back to Loaded, or to Loading if the
/// game was restarted.
enum class EProgress {
    Loading,
    Loaded,
    Synced, // has received a full state, and gets all further updates
    Seeing, // has drawn the first frames, which are the slowest
    Playing // has been notified that the match has started
};

/// A player who takes part in a match, connected or not.
struct Participant {
    players::PlayerInfo submitted;
    std::string address;                   // without the port
    std::shared_ptr<net::Session> session; // null while disconnected
    bool hasLeft = false;                  // on purpose, instead of losing the connection
    float absentSeconds = 0;               // since the connection ended
    float silentSeconds = 0;               // since the last input
    bool isAway = false;                   // silent for so long that a bot controls the character, until the next input
    std::string proof; // the secret that identifies this player, only sent over their own connection
    // The player's earlier secret, if a client without it has been given the slot since; still valid.
    std::string previousProof;
    core::PlayerId id; // 0 until the match exists
    core::EntityId player;
    EProgress progress = EProgress::Loading;
    int32_t frames = 0; // inputs received since the client was sent the full state; it sends one per frame
    size_t knownNewcomers = 0;
    float secondsToNextFullState = 0;
    RateLimiter fullStates{6, 2}; // clients request one whenever their player dies or respawns
    ClientInput input;

    void Reach(EProgress step) { progress = std::max(progress, step); }
    bool IsSynced() const { return session && progress >= EProgress::Synced; }
    void OnInput();
};

/// A connected client, which may not have a slot yet.
struct ClientConnection {
    std::shared_ptr<net::Session> session;
    Participant* participant = nullptr; // null until the client has a slot
    std::string proof;                  // sent by a client that had a slot before
    // Request for its former slot; only granted if `proof` is right.
    std::optional<net::PlayerReconnectMessageC2S> claim;
    std::optional<players::PlayerInfo>
        pendingInfo; // the player's own data, until it is clear whether there is a free slot
    float secondsToIdentify = 5;
    RateLimiter violations{30, 1};
    RateLimiter debugCommands{20, 20};
};

/// Tracks who has which slot in a match, and over which connection. A player who was disconnected gets their slot back
/// with a secret that nobody else knows.
class PlayerSlots final {
public:
    static constexpr float SecondsToArrive = 15; // time in which players who were sent here must arrive

    /// Expects `people` players. `hasRoom` returns whether the match can take another one.
    PlayerSlots(net::Transport& transport, const net::EndpointSettings& end, int32_t room, size_t people,
                std::function<bool()> hasRoom);

    /// Raised when a client has connected, so that message handlers can be registered.
    core::Event<ClientConnection&> Connected;
    /// Raised when a player has received a slot. The client knows nothing about the match yet.
    core::Event<Participant&> Joined;
    /// Raised when a player has returned over a new connection.
    core::Event<Participant&> Returned;

    /// Registers a message handler. `handle` returns false for messages that no real client would send.
    template <class T>
    void AddHandler(ClientConnection& client, std::function<bool(ClientConnection&, const T&)> handle) {
        client.session->AddMessageHandler<T>(_lifetime, [&client, handle](const T& message) {
            // Ignored while the client waits for a slot: it isn't clear yet whose messages these are.
            if (!client.pendingInfo && !handle(client, message)) {
                CountViolation(client);
            }
        });
    }
    void Update(float stepSeconds);

    const std::vector<std::unique_ptr<Participant>>& Participants() const { return _participants; }
    void Remove(const Participant& participant);
    bool HasConnectedPlayers() const;

    /// Returns how many players haven't arrived yet.
    size_t CountExpected() const { return _expected.size(); }
    void ExpectMore(size_t people) { _expected.resize(_expected.size() + people, SecondsToArrive); }
    /// Marks the match as started. Players who haven't arrived yet must do so within SecondsToArrive, and players who
    /// disconnect keep their slots.
    void Begin();
    /// Marks the match as over. Disconnected players may still return.
    void StopAccepting() { _isOver = true; }

    int32_t Port() const { return _server.Port(); }
    net::Traffic GetTraffic() const { return _server.GetTraffic(); }
    /// Closes all connections. With `isTooEarly`, i.e. before the end of the match, clients also receive an error, so
    /// that they don't keep reconnecting.
    void DisconnectAll(const std::string& reason, bool isTooEarly);

private:
    void OnConnected(const std::shared_ptr<net::Session>& session);
    void OnDisconnected(const net::Session& session, bool isIntentional);
    bool OnJoin(ClientConnection& client, const net::JoinMatchDtoC2S& message);
    bool OnProof(ClientConnection& client, const net::ProofDtoA2A& message);
    bool OnReturn(ClientConnection& client, const net::PlayerReconnectMessageC2S& message);

    static void Refuse(ClientConnection& client, net::MorvanthNetworkErrors code, const std::string& text);
    void FindSlot(ClientConnection& client);
    Participant* FindFormer(const std::string& address, const std::string& name) const;
    /// Returns the player with this secret, or null. Also accepts a player's previous secret, which then replaces the
    /// newer one.
    Participant* FindProven(const std::string& proof);
    void AssignSlot(ClientConnection& client, Participant& participant);
    /// Gives a slot to a client that knows nothing about the match.
    void JoinFromScratch(ClientConnection& client, Participant& participant);
    /// Gives a returning player their slot back, once the client has sent both its request and the player's secret.
    void ReturnSlot(ClientConnection& client);
    static void CountViolation(ClientConnection& client);

    net::Server _server;
    int32_t _room;
    std::function<bool()> _hasRoom;
    std::vector<std::unique_ptr<ClientConnection>> _clients;
    std::vector<std::unique_ptr<Participant>> _participants;
    std::vector<float> _expected; // seconds left for each expected player to arrive
    bool _hasBegun = false;
    bool _isOver = false;
    core::RateLimitedLog _departures;
    core::Lifetime _lifetime;
};

} // namespace server
