#pragma once

#include "net/transport/NetPeer.h"
#include "server/Hosts.h"
#include "server/MatchCatalogue.h"

namespace server {

struct MatchMakingSettings {
    size_t matchSize = 10;
    float waitSeconds = 10; // after the first player; then the match begins with those who are there
};

/// Gathers players whom the same match suits, tells them once a second how the waiting goes, and then where to play.
/// Who names no mode or variant goes along with whoever does, and first of all with those of the last match: for each
/// of them a place is kept while they may yet come. Who is alone with a wish is told what the others play. Running
/// matches take in whom they have a place for: friends of who plays there at once, and all others when nobody is
/// missing.
/// A match that begins for somebody stays theirs until it ends or they hang up, whatever they ask for meanwhile: nobody
/// has more than one.
class MatchMaking final {
public:
    MatchMaking(net::Server& server, Hosts& hosts, MatchCatalogue catalogue, const MatchMakingSettings& settings);

    void Update(float deltaSeconds);

private:
    /// Somebody on a line.
    struct ClientState {
        int32_t id;
        net::CompanyDtoC2S company;
        std::optional<int32_t> match; // which is theirs, and may be yet to begin
    };
    /// Somebody who waits.
    struct Player {
        std::shared_ptr<net::Session> session;
        net::FindMatchDtoC2S request;
        int32_t id;
        net::CompanyDtoC2S company;
    };
    struct Group {
        std::vector<Player> players; // in the order in which they came
        MatchCatalogue matches;      // that suit all of them
        float secondsLeft;
        std::optional<int32_t> pendingMatch; // a host, for this match
        int32_t lastTried = 0;               // the running match that was asked last for places
    };
    struct Running {
        Room room;
        std::map<int32_t, net::CompanyDtoC2S> players; // who were sent there, by their numbers
    };

    void OnConnected(const std::shared_ptr<net::Session>& session);
    void OnDisconnected(const std::shared_ptr<net::Session>& session, const std::string& reason);
    void SetCompany(const std::shared_ptr<net::Session>& session, const net::CompanyDtoC2S& company);
    void Enqueue(const std::shared_ptr<net::Session>& session, const net::FindMatchDtoC2S& request);
    void Dequeue(const net::Session& session);
    /// The group in which the player waits best: with most friends. Null where nobody else waits for what suits the
    /// player.
    Group* FindGroup(const Player& player, const Group* own = nullptr);
    static bool HasFriends(const Running& match, const Player& player);
    void TryRunningMatches(Group& group);
    /// How the waiting goes.
    void SendQueueStatus(const Group& group, size_t index);
    /// Tells who waits with the player.
    static void SendGroupMembers(const Group& group, size_t index);
    /// Tells a player who waits alone with whom it could play, but for its wish.
    void SendAlternative(const Group& group);
    void SendToMatch(const Player& player, int32_t match);
    bool IsFull(int32_t match) const;
    /// Chooses anew what suits those who still wait.
    void RefreshMatches();

    void OnOpened(int32_t match, const Room& room);
    void OnAdded(int32_t match, const std::vector<int32_t>& ids);
    void OnEnded(int32_t match);

    Hosts& _hosts;
    MatchCatalogue _catalogue;
    MatchMakingSettings _settings;
    std::vector<Group> _groups;
    std::map<int32_t, Running> _running; // by the matches' numbers
    std::map<std::shared_ptr<net::Session>, ClientState> _clients;
    int32_t _lastClient = 0;
    core::CountedLog _arrivals;
    core::CountedLog _departures;
    core::Lifetime _lifetime;
};

} // namespace server
