/*
 * Runs a match that the last player alive wins. The process state starts the flight, then the
 * round clock, and checks in each update whether the game is over. A death may reveal the winner,
 * end the match or shorten the time left; the winners and last dead recorded on the way decide
 * each player's result.
 */
#include "match/modes/BattleRoyale.h"

#include <algorithm>

namespace match {

void BattleRoyaleProcessState::Enter(GameplayContext&) {
    constexpr float SecondsAtTheAirport = 2.5f; // enough to watch the airplane arrive
    _flight.Start(_config.StartAirplanePoint(), _config.FinishAirplanePoint(), SecondsAtTheAirport);
}

bool BattleRoyaleProcessState::Update(GameplayContext&, float) {
    // && skips the exchange until the airplane flies, so the round clock starts once, in the first
    // update that sees it flying.
    if (_flight.IsFlying() && !std::exchange(_hasBegun, true)) {
        _round.Start(_config.RoomRoundDurationSurvival());
    }
    _airdrop.Update();
    return _gameOver.GameIsOver();
}

void GameOverOperations::OnGameOver(const GameOverSignal& signal) {
    if (signal.GameOverType != EGameOverType::Timer) {
        return;
    }
    for (auto&& [id, player] : _players.All()) {
        _manager.Disable(id);
    }
}

std::vector<PlayerScoreData> BattleRoyalePlayersScoreController::GetOrderedScore() const {
    std::vector<PlayerScoreData> scores = Extends::GetOrderedScore();
    // Sorts by position in _dead, highest first; the living aren't in it and count as its end.
    // With _dead = {7, 4} and player 9 alive, the keys are 0, 1 and 2, which gives 9, 4, 7. Equal
    // keys keep the order of the base class.
    std::ranges::stable_sort(scores, std::greater(), [this](const PlayerScoreData& player) {
        return std::ranges::find(_dead, player.Id) - _dead.begin();
    });
    return scores;
}

void BattleRoyaleGameOverController::GameOver(EGameOverType type) {
    if (std::exchange(_isOver, true)) {
        return;
    }
    _info.GameOverType = type;
    FindWinner();
}

void BattleRoyaleGameOverController::FindWinner() {
    if (_statistics.Alive() != 1 || !_info.WinningPlayers.empty()) {
        return;
    }
    for (auto&& [id, character] : _characters.All()) {
        if (IsAlive(character)) {
            _info.WinningPlayers.push_back(id);
        }
    }
}

// Players in _last died when nobody was left and no winner was known, so they draw instead of
// losing. Those still alive without a win draw as well.
ERoundResult BattleRoyaleGameOverController::ResultOf(core::EntityId player, game::EPlayerTeam) const {
    const players::Character* character = _characters.TryGet(player);
    return std::ranges::count(_info.WinningPlayers, player) > 0                        ? ERoundResult::Win
           : character && IsDead(*character) && std::ranges::count(_last, player) == 0 ? ERoundResult::Lose
                                                                                       : ERoundResult::Draw;
}

void BattleRoyaleGameOverController::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    constexpr float SecondsForTheLast = 3; // the match ends this soon once only one player is left
    FindWinner();
    if (_statistics.Alive() == 0 && _info.WinningPlayers.empty()) {
        _last.push_back(signal.Player.EntityId);
    }
    if (signal.Player.Type == players::EPlayerType::Local) {
        GameOver(EGameOverType::Died);
    } else if (!_isOver && _statistics.Alive() <= 1) {
        // Shortens the time left but never extends it: 40 seconds become 3, while 1.5 stay 1.5.
        _timer.SetTime(std::min(_timer.CurrentTime(), SecondsForTheLast));
    }
}

} // namespace match
