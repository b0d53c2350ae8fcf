#pragma once

#include "core/ids/Ids.h"
#include "match/GameplaySignals.h"
#include "match/modes/Scores.h"

namespace match {

struct GameOverInfo {
    EGameOverType GameOverType = EGameOverType::Timer;
    game::EPlayerTeam WinnerTeam = game::EPlayerTeam::None; // None: a draw, or everybody was alone
    std::vector<core::EntityId> WinningPlayers;             // of those who fought alone

    bool operator==(const GameOverInfo&) const = default;
};

/// Each mode's answer to when it ends, and who wins.
class IGameOverController {
public:
    virtual ~IGameOverController() = default;
    virtual bool GameIsOver() const = 0;
    /// How the match ends as it stands now.
    virtual match::GameOverInfo GameOverInfo() const = 0;
    /// What the match's end means for a player.
    virtual ERoundResult ResultOf(core::EntityId, game::EPlayerTeam team) const {
        const game::EPlayerTeam winner = GameOverInfo().WinnerTeam;
        return winner == game::EPlayerTeam::None ? ERoundResult::Draw
               : winner == team                  ? ERoundResult::Win
                                                 : ERoundResult::Lose;
    }
};

} // namespace match
