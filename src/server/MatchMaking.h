#pragma once

#include "net/transport/NetPeer.h"
#include "server/Rooms.h"
#include "server/Wish.h"

namespace server {

struct MatchMakingSettings {
    size_t matchSize = 10;
    float waitSeconds = 10; // after the first player; then the match begins with those who are there
};

/// Gathers players who want the same match, tells them how the waiting goes, and then where to play.
class MatchMaking final {
public:
    MatchMaking(net::Server& server, Rooms& rooms, const MatchMakingSettings& settings);

    void Update(float deltaSeconds);

private:
    struct Player {
        std::shared_ptr<net::Session> session;
        net::Text id; // as the player says
    };
    /// In the order in which they came.
    struct Group {
        Wish wish;
        std::vector<Player> players;
        float secondsLeft;
    };

    void OnConnected(const std::shared_ptr<net::Session>& session);
    void OnDisconnected(const std::shared_ptr<net::Session>& session, const std::string& reason);
    void Enter(const std::shared_ptr<net::Session>& session, const net::FindMatchDtoC2S& message);
    void Leave(const net::Session& session);
    void Begin(const Group& group);
    static void TellPlaces(const Group& group);

    Rooms& _rooms;
    MatchMakingSettings _settings;
    std::vector<Group> _groups;
    core::Lifetime _lifetime;
};

} // namespace server
