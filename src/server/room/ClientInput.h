#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/time/TimingSettings.h"
#include "net/sync/Input.h"
#include "players/input/PlayerInput.h"
#include "server/room/RateLimiter.h"

namespace server {

/// One client's validated input since the last step. Whatever a client sends, its player can't do more than other
/// players, and can't control anyone else.
class ClientInput final {
public:
    /// Adds a message; returns false if no real client would send it.
    bool Receive(const net::PlayerInputMessageDtoC2S& message);
    /// Applies the input to the next step.
    void Apply(core::Container& match, core::EntityId player, float stepSeconds);

    /// Returns how many seconds old the other players' positions were on the client's screen when it last fired, not
    /// counting the round trip.
    float ViewDelay() const;

    /// Moves the player's hit boxes to where the client sees them, unless they are too far from the match's positions.
    void PlaceHitBoxes(core::EntitiesContext& entities, core::EntityId player) const;

private:
    struct Command {
        players::EInputCommand kind;
        std::optional<int32_t> argument;
    };

    void ReceiveMove(const net::PlayerInputDto& input);
    bool ReceiveCommand(const net::PlayerInputDto& input);
    void ReceiveFrame(int32_t timeStamp);

    static constexpr float MaxSeconds = core::TimingSettings::MaxOnlineFrameSeconds;

    core::Vector2 _move;
    core::Vector2 _look;                 // accumulated over the step
    float _moveSeconds = 0;              // seconds for which the last movement input still applies
    RateLimiter _seconds{MaxSeconds, 1}; // time that has passed but hasn't been used for movement yet
    RateLimiter _commandLimit{20, 60};   // for all commands except attacks
    std::vector<Command> _commands;
    net::PlayerClientDataDto _hitBoxes;
    int32_t _timeStamp = 0; // of the latest frame received
    float _frameSeconds = 1 / 60.0f;
    std::optional<core::Vector2> _aim; // view direction of the step's last attack
    int64_t _aimTimeStamp = 0;
    float _aimLateness = 0; // seconds by which the connection delayed the attack
};

} // namespace server
