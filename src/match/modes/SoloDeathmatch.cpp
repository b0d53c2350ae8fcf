#include "match/modes/SoloDeathmatch.h"

namespace match {

using core::EntityId;

void SoloDeathmatchStatistics::OnPlayerAdded(const players::PlayerAddedSignal& signal) {
    std::erase_if(_scores, [&](const PlayerScoreData& score) { return score.Id == signal.Player.EntityId; });
    AddScore(signal.Player.EntityId, 0);
}

void SoloDeathmatchStatistics::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    if (!_isGameOver && signal.IsKill()) {
        AddScore(signal.Killer.EntityId, _settings.ScorePerKill());
    }
}

void SoloDeathmatchStatistics::AddScore(EntityId id, int32_t score) {
    auto entry = std::ranges::find(_scores, id, &PlayerScoreData::Id);
    if (entry == _scores.end()) {
        entry = _scores.insert(entry, {.Id = id});
    }
    if (score == 0) {
        return;
    }
    entry->Score += score;
    for (; entry != _scores.begin() && entry->Score >= std::prev(entry)->Score; --entry) {
        std::iter_swap(entry, std::prev(entry));
    }
}

int32_t SoloDeathmatchStatistics::GetPlayerScore(EntityId id) const {
    const auto entry = std::ranges::find(_scores, id, &PlayerScoreData::Id);
    return entry == _scores.end() ? 0 : entry->Score;
}

bool SoloGameOverController::IsLimitReached() const {
    const auto& scores = _statistics.GetSortedScores();
    return _settings.ScoreLimit() != 0 && !scores.empty() && scores.front().Score >= _settings.ScoreLimit();
}

GameOverInfo SoloGameOverController::GameOverInfo() const {
    match::GameOverInfo info{.GameOverType = GameOverType()};
    const auto& scores = _statistics.GetSortedScores();
    const int32_t best = scores.empty() ? 0 : scores.front().Score;
    const int32_t enough = IsLimitReached() ? _settings.ScoreLimit() : best;
    for (auto&& [id, player] : _players.All()) {
        if (_statistics.GetPlayerScore(id) >= enough) {
            info.WinningPlayers.push_back(id);
        }
    }
    if (IsLimitReached() && info.WinningPlayers.size() > 1) {
        info.WinningPlayers.resize(1); // only one player can win by reaching the limit
    }
    return info;
}

ERoundResult SoloGameOverController::ResultOf(EntityId player, game::EPlayerTeam) const {
    const auto& scores = _statistics.GetSortedScores();
    return scores.empty() || scores.front().Score == 0 ? ERoundResult::Draw : GameOverInfo().ResultOf(player);
}

} // namespace match
