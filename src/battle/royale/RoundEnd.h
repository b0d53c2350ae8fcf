/*
 * Wraps another team provider: questions about teams are passed through, and only the round's
 * result is worked out here, from the state of the game over controller.
 */
#pragma once

#include "match/LocalTeam.h"
#include "match/modes/BattleRoyale.h"

namespace battle::royale {

/// Who is left alone has won, and who has died has lost. Otherwise nobody has.
class RoundResult final : public core::Implements<match::ILocalPlayerTeamProvider> {
public:
    RoundResult(match::ILocalPlayerTeamProvider& teams, const match::BattleRoyaleGameOverController& gameOver)
        : _teams(teams), _gameOver(gameOver) {}

    game::EPlayerTeam GetTeam() const override { return _teams.GetTeam(); }
    game::EPlayerTeam GetEnemyTeam() const override { return _teams.GetEnemyTeam(); }
    match::ERoundResult GetRoundResult(game::EPlayerTeam) const override {
        using enum match::ERoundResult;
        const bool isDead = _gameOver.GameOverInfo().GameOverType == match::EGameOverType::Died;
        // The win is tested first, so it counts even if the game over type is Died. The team
        // argument has no influence on the result.
        return _gameOver.IsGameWin() ? Win : isDead ? Lose : Draw;
    }

private:
    match::ILocalPlayerTeamProvider& _teams;
    const match::BattleRoyaleGameOverController& _gameOver;
};

} // namespace battle::royale
