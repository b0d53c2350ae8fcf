#pragma once

#include "net/transport/NetPeer.h"
#include "server/Hosts.h"
#include "server/Offer.h"

namespace server {

struct MatchMakingSettings {
    size_t matchSize = 10;
    float waitSeconds = 10; // after the first player; then the match begins with those who are there
};

/// Gathers players whom the same match suits, tells them once a second how the waiting goes, and then where to play.
/// Who names no mode or variant goes along with whoever does.
/// Who could take a free place of a running match goes there at once. A match that begins for somebody stays theirs
/// until it ends or they hang up, whatever they ask for meanwhile: nobody has more than one.
class MatchMaking final {
public:
    MatchMaking(net::Server& server, Hosts& hosts, Offer offer, const MatchMakingSettings& settings);

    void Update(float deltaSeconds);

private:
    struct Player {
        std::shared_ptr<net::Session> session;
        net::FindMatchDtoC2S wish;
        int32_t number;
    };
    struct Group {
        std::vector<Player> players; // in the order in which they came
        Offer matches;               // that suit all of them
        float secondsLeft;
        std::optional<int32_t> asked; // a host, for this match
    };
    void OnConnected(const std::shared_ptr<net::Session>& session);
    void OnDisconnected(const std::shared_ptr<net::Session>& session, const std::string& reason);
    void Enter(const std::shared_ptr<net::Session>& session, const net::FindMatchDtoC2S& wish);
    void Leave(const net::Session& session);
    void LookForPlaces(const Group& group);
    static void TellPlace(const Group& group, size_t index);
    void Send(const Player& player, int32_t match);
    bool IsFull(int32_t match) const;
    void Forget(int32_t match);
    /// What suits those who still wait.
    void ChooseAgain();

    void OnOpened(int32_t match, const Room& room);
    void OnAdded(int32_t match, int32_t player);
    void OnLost(int32_t match);

    Hosts& _hosts;
    Offer _offer;
    MatchMakingSettings _settings;
    std::vector<Group> _groups;
    std::map<int32_t, Room> _running;                         // by the matches' numbers
    std::map<std::shared_ptr<net::Session>, int32_t> _theirs; // the match of who has one, which may be yet to begin
    int32_t _lastPlayer = 0;
    core::CountedLog _arrivals;
    core::CountedLog _departures;
    core::Lifetime _lifetime;
};

} // namespace server
