#include "match/modes/TeamDeathmatch.h"

namespace match {

void TeamDeathmatchStatistics::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    const auto* victim = _profiles.TryGet(signal.Player.EntityId);
    const auto* killer = _profiles.TryGet(signal.Killer.EntityId);
    if (!_isEnabled || !victim || !killer || victim->PlayerTeam == killer->PlayerTeam) {
        return;
    }
    _scores.GetOrAdd(victim->PlayerTeam);
    _scores.GetOrAdd(killer->PlayerTeam) += _settings.ScorePerKill();
    _onPlayerScoreAdd(signal.Killer.EntityId, _settings.ScorePerKill());
}

int32_t TeamDeathmatchStatistics::GetTeamScore(EPlayerTeam team) const {
    const int32_t* score = _scores.Find(team);
    return score ? *score : 0;
}

bool DeathmatchGameOverController::HasReachedLimit(EPlayerTeam team) const {
    return _settings.ScoreLimit() != 0 && _statistics.GetTeamScore(team) >= _settings.ScoreLimit();
}

EPlayerTeam DeathmatchGameOverController::GetWinningTeam() const {
    for (const EPlayerTeam team : {EPlayerTeam::Alpha, EPlayerTeam::Bravo}) {
        if (HasReachedLimit(team)) {
            return team;
        }
    }
    const int32_t lead = _statistics.GetTeamScore(EPlayerTeam::Alpha) - _statistics.GetTeamScore(EPlayerTeam::Bravo);
    return lead == 0 ? EPlayerTeam::None : lead > 0 ? EPlayerTeam::Alpha : EPlayerTeam::Bravo;
}

} // namespace match
