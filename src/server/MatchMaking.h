#pragma once

#include "net/transport/NetPeer.h"
#include "server/Hosts.h"
#include "server/MatchCatalogue.h"

namespace server {

struct MatchMakingSettings {
    size_t matchSize = 10;
    float waitSeconds = 10; // from the first player's arrival; then the match starts even if it isn't full
};

/// Groups players who can share a match, sends them their queue status every second, and then the match's address.
/// Players without preferences can join any group that isn't full. Players are grouped with friends (players from their
/// last match) where possible, and slots are reserved for friends who may still arrive. A player who waits alone
/// because of their preferences is told what others are waiting for, or what friends are playing. Running matches with
/// free slots take friends of their players at once, and whole groups that have no friends left to wait for. A player
/// stays assigned to one match until it ends or the player disconnects, whatever they request meanwhile.
class MatchMaking final {
public:
    MatchMaking(net::Server& server, Hosts& hosts, MatchCatalogue catalogue, const MatchMakingSettings& settings);

    void Update(float deltaSeconds);

private:
    /// A connected client.
    struct ClientState {
        int32_t id;
        net::CompanyDtoC2S company;
        std::optional<int32_t> match; // id of the assigned match, which may not have started yet
    };
    /// A client waiting for a match.
    struct Player {
        std::shared_ptr<net::Session> session;
        net::FindMatchDtoC2S request;
        int32_t id;
        net::CompanyDtoC2S company;
    };
    struct Group {
        std::vector<Player> players; // in order of arrival
        MatchCatalogue matches;      // matches that suit every player
        float secondsLeft;
        std::optional<int32_t> pendingMatch; // match requested from a host
        int32_t lastTried = 0;               // the running match that was last asked for free slots
    };
    struct Running {
        Room room;
        std::map<int32_t, net::CompanyDtoC2S> players; // players sent to the match, by client id
    };

    void OnConnected(const std::shared_ptr<net::Session>& session);
    void OnDisconnected(const std::shared_ptr<net::Session>& session, const std::string& reason);
    void SetCompany(const std::shared_ptr<net::Session>& session, const net::CompanyDtoC2S& company);
    void Enqueue(const std::shared_ptr<net::Session>& session, const net::FindMatchDtoC2S& request);
    void Dequeue(const net::Session& session);
    /// Finds the compatible group with the most friends of this player, ignoring `own`. Returns null if there is none.
    Group* FindGroup(const Player& player, const Group* own = nullptr);
    static bool HasFriends(const Running& match, const Player& player);
    void TryRunningMatches(Group& group);
    void SendQueueStatus(const Group& group, size_t index);
    /// Sends a player the names of the others in the group.
    static void SendGroupMembers(const Group& group, size_t index);
    /// Tells a player waiting alone who they could play with if they dropped their preferences.
    void SendAlternative(const Group& group);
    void SendToMatch(const Player& player, int32_t match);
    /// Whether the running match accepts no further players, because it is full or in `_closedRooms`.
    bool IsClosed(int32_t match) const;
    bool IsRunning(int32_t room) const;
    /// Removes empty groups, and recomputes which matches suit the others. Groups that have already requested a match
    /// aren't changed.
    void RefreshMatches();

    void OnOpened(int32_t match, const Room& room);
    void OnAdded(int32_t match, const std::vector<int32_t>& ids);
    void OnEnded(int32_t match);

    Hosts& _hosts;
    MatchCatalogue _catalogue;
    MatchMakingSettings _settings;
    std::vector<Group> _groups;
    std::map<int32_t, Running> _running; // by match id
    // Rooms that players know to be silent, with the seconds until they can leave. Those who do are paid at once, and
    // mustn't join the match again if its host recovers. Forgotten once the room is neither silent nor running.
    std::map<int32_t, float> _closedRooms;
    std::map<std::shared_ptr<net::Session>, ClientState> _clients;
    int32_t _lastClient = 0;
    core::RateLimitedLog _arrivals;
    core::RateLimitedLog _departures;
    core::Lifetime _lifetime;
};

} // namespace server
