#pragma once

#include "core/mediation/Updatables.h"
#include "match/MatchRules.h"
#include "match/MatchStatus.h"
#include "match/Timers.h"
#include "match/modes/GunfightFlag.h"
#include "match/modes/PlayersScores.h"
#include "match/states/GameOver.h"

namespace match {

/// Updates the status of a simulated match in each frame, after all rules have been applied. When the match ends,
/// writes the final status before other listeners read it.
class MatchStatusSystem final : public core::Implements<core::IUpdatable, IGameOverListener> {
public:
    MatchStatusSystem(MatchStatus& matchStatus, core::EntitiesContext& entities, const MatchRules& rules,
                      const IGameplayFsm& fsm, const ITimer* timer, const IPlayersScoreController* scores,
                      const IGameOverController* gameOver, const IGunfightFlagController* flag,
                      const IFlagCapturingController* capturing)
        : _matchStatus(matchStatus),
          _entities(entities),
          _rules(rules),
          _fsm(fsm),
          _timer(timer),
          _scores(scores),
          _gameOver(gameOver),
          _flag(flag),
          _capturing(capturing) {}

    void Update(float deltaTime) override;
    void OnGameOver(const GameOverSignal&) override;

private:
    void Write();
    void CountPlayers();
    ERoundResult ResultOf(core::EntityId player) const;
    void UpdateObjectives();
    ObjectiveStatus Flag() const;

    MatchStatus& _matchStatus;
    core::EntitiesContext& _entities;
    const MatchRules& _rules;
    const IGameplayFsm& _fsm;
    // Null in modes that don't have them:
    const ITimer* _timer;
    const IPlayersScoreController* _scores;
    const IGameOverController* _gameOver;
    const IGunfightFlagController* _flag;
    const IFlagCapturingController* _capturing;
    bool _isOver = false;
};

} // namespace match
