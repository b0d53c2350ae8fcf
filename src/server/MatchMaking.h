#pragma once

#include "net/transport/NetPeer.h"
#include "server/Offer.h"
#include "server/Rooms.h"

namespace server {

struct MatchMakingSettings {
    size_t matchSize = 10;
    float waitSeconds = 10; // after the first player; then the match begins with those who are there
};

/// Gathers players whom the same match suits, tells them once a second how the waiting goes, and then where to play.
class MatchMaking final {
public:
    MatchMaking(net::Server& server, Rooms& rooms, Offer offer, const MatchMakingSettings& settings);

    void Update(float deltaSeconds);

private:
    struct Player {
        std::shared_ptr<net::Session> session;
        net::FindMatchDtoC2S wish;
    };
    struct Group {
        std::vector<Player> players; // in the order in which they came
        Offer matches;               // that suit all of them
        float secondsLeft;
    };

    void OnConnected(const std::shared_ptr<net::Session>& session);
    void OnDisconnected(const std::shared_ptr<net::Session>& session, const std::string& reason);
    void Enter(const std::shared_ptr<net::Session>& session, const net::FindMatchDtoC2S& wish);
    void Leave(const net::Session& session);
    void Begin(const Group& group);
    static void TellPlace(const Group& group, size_t index);

    Rooms& _rooms;
    Offer _offer;
    MatchMakingSettings _settings;
    std::vector<Group> _groups;
    core::Lifetime _lifetime;
};

} // namespace server
