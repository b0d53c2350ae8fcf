#pragma once

#include "core/ids/Ids.h"
#include "match/GameplaySignals.h"
#include "match/modes/Scores.h"

#include <algorithm>

namespace match {

struct GameOverInfo {
    EGameOverType GameOverType = EGameOverType::Timer;
    game::EPlayerTeam WinnerTeam = game::EPlayerTeam::None; // None: a draw, or a free-for-all
    std::vector<core::EntityId> WinningPlayers;             // only in a free-for-all

    /// Returns a player's result in a free-for-all. If several players share first place, it's a draw between them, and
    /// all others lose.
    ERoundResult ResultOf(core::EntityId player) const {
        return std::ranges::find(WinningPlayers, player) == WinningPlayers.end() ? ERoundResult::Lose
               : WinningPlayers.size() == 1                                      ? ERoundResult::Win
                                                                                 : ERoundResult::Draw;
    }
    bool operator==(const GameOverInfo&) const = default;
};

/// Decides when a match ends and who wins. Each mode has its own.
class IGameOverController {
public:
    virtual ~IGameOverController() = default;
    virtual bool GameIsOver() const = 0;
    /// Returns the outcome as if the match ended now.
    virtual match::GameOverInfo GameOverInfo() const = 0;
    /// Returns the player's result as if the match ended now.
    virtual ERoundResult ResultOf(core::EntityId, game::EPlayerTeam team) const {
        const game::EPlayerTeam winner = GameOverInfo().WinnerTeam;
        return winner == game::EPlayerTeam::None ? ERoundResult::Draw
               : winner == team                  ? ERoundResult::Win
                                                 : ERoundResult::Lose;
    }
};

} // namespace match
