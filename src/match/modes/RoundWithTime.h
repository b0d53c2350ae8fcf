#pragma once

#include "core/mediation/Lifecycle.h"
#include "match/CommonSettings.h"
#include "match/Timers.h"
#include "match/states/GameOver.h"
#include "match/states/GameplayStates.h"

// Shared parts of modes that end when the time is up, or earlier if somebody reaches the score limit.

namespace match {

/// Ends the match when the time is up or the score limit is reached. Subclasses define the limit and the winner.
class ARoundGameOverController : public core::Implements<IGameOverController, core::IDisposable> {
public:
    explicit ARoundGameOverController(IRoundTimeController& round) {
        round.OnFinish().Subscribe(_roundEnd, [this] { _isTimeUp = true; });
    }

    bool GameIsOver() const override { return _isTimeUp || IsLimitReached(); }
    void Dispose() override { _roundEnd.End(); }

protected:
    virtual bool IsLimitReached() const = 0;
    EGameOverType GameOverType() const { return IsLimitReached() ? EGameOverType::Points : EGameOverType::Timer; }

private:
    bool _isTimeUp = false;
    core::Lifetime _roundEnd;
};

class SharedRoundState : public core::Implements<ISharedGameProcessState> {
public:
    SharedRoundState(IRoundTimeController& round, const ICommonSettingsHelper& settings,
                     const IGameOverController& gameOver)
        : _round(round), _settings(settings), _gameOver(gameOver) {}

    void Enter(GameplayContext&) override { _round.Start(_settings.MatchDuration()); }
    bool Update(GameplayContext&, float) override { return _gameOver.GameIsOver() || !_round.IsProcess(); }
    void Exit(GameplayContext&) override { _round.Stop(); }

private:
    IRoundTimeController& _round;
    const ICommonSettingsHelper& _settings;
    const IGameOverController& _gameOver;
};

} // namespace match
