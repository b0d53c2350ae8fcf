#pragma once

#include "core/container/Container.h"
#include "players/input/PlayerInput.h"
#include "players/movement/CharacterContext.h"
#include "server/room/ClientAim.h"
#include "server/room/RateLimiter.h"

namespace server {

/// A client's commands, except for attacks. Each waits for the movement before it, so that players jump and sprint
/// where they do on their own screens. The player's hands and feet execute the commands of one frame per step. The
/// start of a jump, sprint or flight is repeated for a moment, because players may land, or be fast enough to sprint, a
/// step later than on their own screens.
class ClientCommands final {
public:
    struct Command {
        players::EInputCommand kind = players::EInputCommand::None;
        std::optional<int32_t> argument;
        int32_t timeStamp = 0;
        std::optional<ClientAim> aim;
        float waitedSeconds = 0;
    };

    void Add(const Command& command);
    /// Executes the commands of all frames up to `frame`. Those for the hands also wait for the player's next attack,
    /// if they were given after it.
    void Apply(core::Container& match, const players::CharacterContext& player, int32_t frame,
               std::optional<int32_t> nextAttack, float stepSeconds);

private:
    void Execute(core::Container& match, const players::CharacterContext& player, const Command& command);
    void Repeat(core::Container& match, const players::CharacterContext& player, float stepSeconds);

    std::vector<Command> _waiting;
    RateLimiter _limit{100, 100};
    std::optional<Command> _view;  // the latest position of the third-person camera, which can move in every frame
    Command _repeated;             // the latest start of a jump, sprint or flight, until it has taken effect
    bool _isWaitingToLand = false; // from the previous jump, before the repeated one can begin
};

} // namespace server
