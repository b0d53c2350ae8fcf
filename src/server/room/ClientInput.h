#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/time/TimingSettings.h"
#include "net/sync/Input.h"
#include "players/input/PlayerInput.h"
#include "server/room/RateLimiter.h"

namespace server {

/// What one person has asked for since the last step. Whatever a client sends, its player does no more than others can,
/// and nobody else's player does anything.
class ClientInput final {
public:
    /// Takes in a message; false for what no client of the game would send.
    bool Receive(const net::PlayerInputMessageDtoC2S& message);
    /// Plays the next step with the wishes.
    void Apply(core::Container& match, core::EntityId player, float stepSeconds);

    /// How old the picture of the others was, beside the way there and back, in which the player last shot.
    float PictureSeconds() const;

    /// The player's hit boxes stand where the person sees them, as far as that is where they are.
    void PlaceHitBoxes(core::EntitiesContext& entities, core::EntityId player) const;

private:
    struct Command {
        players::EInputCommand kind;
        std::optional<int32_t> argument;
    };

    void ReceiveMove(const net::PlayerInputDto& input);
    bool ReceiveCommand(const net::PlayerInputDto& input);
    void ReceiveFrame(int32_t timeStamp);

    static constexpr float MostSeconds = core::TimingSettings::LongestSharedFrame;

    core::Vector2 _move;
    core::Vector2 _look;                  // all of the step
    float _moveSeconds = 0;               // for which the move still holds
    RateLimiter _seconds{MostSeconds, 1}; // that have passed, and in which the player has not moved yet
    RateLimiter _commandsToCome{20, 60};  // one a frame, for who holds the trigger
    std::vector<Command> _commands;
    net::PlayerClientDataDto _hitBoxes;
    int32_t _timeStamp = 0; // of the last frame that was heard of
    float _frameSeconds = 1 / 60.0f;
    std::optional<core::Vector2> _aim; // with which the step's last shot or blow was asked for
    int64_t _aimTimeStamp = 0;
    float _aimLateness = 0; // seconds that the line has held it up
};

} // namespace server
