#pragma once

#include "core/time/TimingSettings.h"
#include "net/sync/Conversions.h"
#include "players/input/PlayerInput.h"
#include "server/room/RateLimiter.h"

#include <deque>

namespace server {

/// Turns a client's frames into the steps of the match, so that its player moves as far as on their own screen.
/// Movement begins one step late, which leaves time for late frames, and continues for a moment if they don't arrive.
/// After a longer interruption, the oldest movement is dropped; otherwise, the player would stay behind their own
/// screen until they stand still.
class ClientMovement final {
public:
    struct Step {
        core::Vector2 move;
        core::Vector2 turn; // degrees
    };

    void Add(const net::PlayerInputDto& frame, int32_t timeStamp);
    Step Take(float stepSeconds);

    /// Returns the time stamp of the latest frame that has arrived.
    int32_t Received() const { return _frames.empty() ? _last.timeStamp : _frames.back().timeStamp; }
    /// Returns the time stamp of the latest frame that has begun.
    int32_t Begun() const { return _last.timeStamp; }
    /// Returns the time stamp of the first frame that began in the last step with a new one. Clients compare their
    /// prediction for that frame with the result of the step.
    int32_t Answered() const { return _answered; }

private:
    struct Frame {
        int32_t timeStamp = 0;
        core::Vector2 move;
        core::Vector2 turn;
        float seconds = 0; // for which the frame still applies; 0 while the player stands
        bool hasBegun = false;

        bool IsMoving() const { return !players::IsEmpty(move); }
    };

    void DropOldest(float secondsToKeep);

    std::deque<Frame> _frames; // that haven't been applied yet
    Frame _last;               // the latest frame that has begun
    core::Vector2 _laterTurn;  // of the last step's frames after the first
    int32_t _answered = 0;
    bool _isMoving = false; // whether the player moves, or will in the next step
    float _ahead = 0;       // seconds by which the player has moved longer than the frames so far say
    // Time that has passed but hasn't been used for movement yet.
    RateLimiter _seconds{core::TimingSettings::MaxOnlineFrameSeconds, 1};
};

} // namespace server
