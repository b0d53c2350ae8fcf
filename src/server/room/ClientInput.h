#pragma once

#include "core/entities/EntitiesContext.h"
#include "net/sync/Input.h"
#include "server/room/ClientCommands.h"
#include "server/room/ClientMovement.h"
#include "server/room/ClientTrigger.h"

namespace server {

/// One client's validated input that hasn't been applied yet. Whatever a client sends, its player can't do more than
/// other players, and can't control anyone else.
class ClientInput final {
public:
    /// Adds a message; returns false if no real client would send it. Until the match has begun, ignores movement.
    bool Receive(const net::PlayerInputMessageDtoC2S& message, bool hasMatchBegun = true);
    /// Applies the input to the next step.
    void Apply(core::Container& match, core::EntityId player, float stepSeconds);
    /// Forgets all input, but not the number of the latest attack: a client that returns continues to count.
    void OnDisconnected();

    /// Moves the player's hit boxes to where the client sees them, unless they are too far from the match's positions.
    void PlaceHitBoxes(core::EntitiesContext& entities, core::EntityId player) const;

private:
    bool ReceiveCommand(const net::PlayerInputDto& input, const net::PlayerInputMessageDtoC2S& message,
                        bool hasMatchBegun);

    ClientMovement _movement;
    ClientCommands _commands;
    ClientTrigger _trigger;
    net::PlayerClientDataDto _hitBoxes;
    std::optional<int32_t> _latestCommand; // clients number their commands, because they send each several times
    int32_t _timeBeforeMatch = std::numeric_limits<int32_t>::min(); // replaces the time stamps of commands
};

} // namespace server
