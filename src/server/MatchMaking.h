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
/// Who could take a free place of a running match goes there at once.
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
    struct Running {
        Room room;
        std::vector<std::weak_ptr<net::Session>> players; // who were sent there
    };

    void OnConnected(const std::shared_ptr<net::Session>& session);
    void OnDisconnected(const std::shared_ptr<net::Session>& session, const std::string& reason);
    void Enter(const std::shared_ptr<net::Session>& session, const net::FindMatchDtoC2S& wish);
    void Leave(const net::Session& session);
    void LookForPlaces(const Group& group);
    static void TellPlace(const Group& group, size_t index);
    static void Send(const Player& player, Running& running);

    void OnOpened(int32_t match, const Room& room);
    void OnAdded(int32_t match, int32_t player);
    void OnLost(int32_t match);

    Hosts& _hosts;
    Offer _offer;
    MatchMakingSettings _settings;
    std::vector<Group> _groups;
    std::map<int32_t, Running> _running; // by their numbers
    int32_t _lastPlayer = 0;
    core::Lifetime _lifetime;
};

} // namespace server
