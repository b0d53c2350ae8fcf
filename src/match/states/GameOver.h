#pragma once

#include "core/ids/Ids.h"
#include "match/GameplaySignals.h"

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
    /// As it stands now.
    virtual match::GameOverInfo GameOverInfo() const = 0;
};

} // namespace match
