#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/time/TimingSettings.h"
#include "net/sync/Input.h"
#include "players/input/PlayerInput.h"
#include "players/movement/CharacterContext.h"
#include "server/room/RateLimiter.h"

#include <deque>

namespace server {

/// One client's validated input that hasn't been applied yet. Whatever a client sends, its player can't do more than
/// other players, and can't control anyone else.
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
        players::EInputCommand kind = players::EInputCommand::None;
        std::optional<int32_t> argument;
        int32_t timeStamp = 0;
        float waitedSeconds = 0;
        bool isWaitingToLand = false; // from the previous jump
    };
    /// Movement and view input of a client's frame.
    struct Frame {
        int32_t timeStamp = 0;
        core::Vector2 move;
        core::Vector2 look;
        float seconds = 0; // for which the frame still applies; 0 while the player stands
        bool hasBegun = false;

        bool IsMoving() const { return !players::IsEmpty(move); }
    };

    void ReceiveMove(const net::PlayerInputDto& input, int32_t timeStamp);
    bool ReceiveCommand(const net::PlayerInputDto& input, int32_t timeStamp);
    /// Returns the movement and view input for the next step.
    Frame TakeStep(float stepSeconds);
    /// Whether a command must wait for the movement before it, so that players jump and sprint where they do on their
    /// own screens.
    bool MustWait(Command& command, float stepSeconds) const;
    /// Repeats the start of a jump, sprint or flight that wasn't possible yet: players may land, or be fast enough to
    /// sprint, a step later than on their own screens.
    void Repeat(core::Container& match, const players::CharacterContext& player, float stepSeconds);
    void ReceiveFrame(int32_t timeStamp);
    /// Keeps the trigger pulled until the client's next frame has arrived. Otherwise, players at low or uneven frame
    /// rates would fire more slowly than on their own screens.
    void HoldTrigger(std::vector<Command>& commands, float stepSeconds);

    static constexpr float MaxSeconds = core::TimingSettings::MaxOnlineFrameSeconds;

    std::deque<Frame> _frames;           // that haven't been applied yet
    Frame _last;                         // the latest frame that has begun
    core::Vector2 _laterLook;            // view input of the last step's frames after the first
    int32_t _stepTimeStamp = 0;          // of the last step's first frame
    bool _isMoving = false;              // whether the player moves, or will in the next step
    float _ahead = 0;                    // seconds by which the player has moved longer than the frames so far say
    RateLimiter _seconds{MaxSeconds, 1}; // time that has passed but hasn't been used for movement yet
    RateLimiter _commandLimit{20, 60};   // for commands that follow a press of a key
    std::vector<Command> _commands;
    Command _repeated; // the latest start of a jump, sprint or flight, until it has taken effect
    net::PlayerClientDataDto _hitBoxes;
    int32_t _timeStamp = 0; // of the latest frame received
    float _frameSeconds = 1 / 60.0f;
    std::optional<core::Vector2> _aim; // view direction of the step's last attack, or while the trigger is held
    int64_t _aimTimeStamp = 0;
    float _aimLateness = 0;                   // seconds by which the connection delayed the attack
    std::optional<int32_t> _triggerTimeStamp; // of the latest frame with a pulled trigger; nullopt once it is released
    float _triggerSeconds = 0;                // since that frame took effect
};

} // namespace server
