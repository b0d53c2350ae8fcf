#pragma once

#include "core/container/Container.h"
#include "players/input/PlayerInput.h"
#include "server/room/ClientAim.h"
#include "server/room/ClientMovement.h"

#include <deque>

namespace server {

/// Makes a client's player attack as on their own screen: as often, in the same direction and with the same spread. A
/// client that simulates its player reports each attack. The match repeats it as soon as the attack's frame has begun
/// and the weapon is ready. Other clients only report that the trigger is pulled.
class ClientTrigger final {
public:
    struct Request {
        players::EInputCommand kind = players::EInputCommand::None;
        std::optional<int32_t> number; // of the attack; nullopt if the client only reports the trigger
        int32_t timeStamp = 0;
        std::optional<ClientAim> aim;
        float waitedSeconds = 0;
    };

    void Add(const Request& request);
    /// Requests the next attack, unless it belongs to a frame that hasn't begun.
    void Apply(core::Container& match, core::EntityId player, const ClientMovement& frames, float stepSeconds);

    /// Returns the time stamp of the next attack that the player has seen but the match hasn't begun.
    std::optional<int32_t> NextAttack() const {
        return _attacks.empty() ? std::nullopt : std::optional(_attacks.front().timeStamp);
    }

    /// Forgets all attacks that haven't begun.
    void Release() {
        _attacks.clear();
        _trigger = {};
    }

private:
    /// Keeps the trigger pulled until the client's next frame has arrived. Otherwise, players at low or uneven frame
    /// rates would fire more slowly.
    void Hold(int32_t latestFrame, float stepSeconds);

    std::deque<Request> _attacks; // that the player has seen, but the match hasn't begun
    int32_t _received = 0;        // number of the latest attack received
    int32_t _next = 1;            // number of the match's next attack, which determines its random numbers
    bool _isRequested = false;    // whether the last step was asked to begin that attack
    // Numbers that may be skipped; otherwise, clients could choose those they like best. Enough for three seconds of
    // attacks that were lost with the connection.
    RateLimiter _skips{30, 1};
    Request _trigger; // the latest report of a client that doesn't simulate its player
};

} // namespace server
