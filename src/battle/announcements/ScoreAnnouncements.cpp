#include "battle/announcements/ScoreAnnouncements.h"

#include <algorithm>
#include <cstdlib>

namespace battle {

using match::ERoundResult;
using Points = AnnouncementSignalTeamPoints;

Points Points::Of(const Score& before, const Score& now, const match::IDeathmatchSettings& settings) {
    const auto [own, others] = now;
    return {.CurrentResult = own > others   ? ERoundResult::Win
                             : own < others ? ERoundResult::Lose
                                            : ERoundResult::Draw,
            // Doesn't check for exactly 1 point, because one rocket can score several.
            .FirstPoints = before == Score(0, 0) && (own == 0 || others == 0),
            .PointsGap = std::abs(own - others),
            .PointsGapBefore = std::abs(before.first - before.second),
            .PlayerPointsToWin = settings.ScoreLimit() - own,
            .EnemyPointsToWin = settings.ScoreLimit() - others};
}

static bool Holds(const AnnouncementDefinition& definition, const Points& points) {
    if (points.CurrentResult != definition.CurrentResult) {
        return false;
    }
    const bool isGapPassed = points.PointsGapBefore < definition.PointsGap && definition.PointsGap < points.PointsGap;
    if ((points.FirstPoints && definition.FirstPoints) || points.PointsGap == definition.PointsGap || isGapPassed) {
        return true;
    }
    const int32_t toWin =
        points.CurrentResult == ERoundResult::Lose ? points.EnemyPointsToWin : points.PlayerPointsToWin;
    return definition.PointsToWin > 0 && definition.PointsToWin == toWin;
}

AnnouncementActivationResult APointsAnnouncementController::ActivationCheck(const AnnouncementDefinition& definition,
                                                                            const Points& signal) {
    return Holds(definition, signal) ? AnnouncementActivationResult::Announce(definition)
                                     : AnnouncementActivationResult();
}

void APointsAnnouncementController::Update(float) {
    const auto points = CurrentScore();
    const auto before = std::exchange(_points, points);
    if (points && before && points != before) {
        Signal(AnnouncementSignalTeamPoints::Of(*before, *points, _settings));
    }
}

std::optional<Points::Score> AnnouncementControllerTeamPoints::CurrentScore() const {
    const game::EPlayerTeam own = _teams.GetTeam();
    return own == game::EPlayerTeam::None
               ? std::nullopt
               : std::optional(Score(_matchStatus.ScoreOf(own), _matchStatus.ScoreOf(match::EnemyOf(own))));
}

std::optional<Points::Score> AnnouncementControllerSoloDeathmatchPoints::CurrentScore() const {
    const core::EntityId self = _localPlayer.EntityId();
    return self.IsNull() ? std::nullopt
                         : std::optional(Score(_matchStatus.Of(self).Score, _matchStatus.TopOpponentOf(self).Score));
}

void AnnouncementControllerSoloDeathmatchLeaderChanged::Update(float) {
    const match::PlayerStatus leader = _matchStatus.Leader();
    if (!_leader) {
        _leader = leader.Id;
    }
    if (leader.Id != _leader &&
        leader.Score > _matchStatus.TopOpponentOf(leader.Id).Score) { // a tie doesn't change the leader
        _leader = leader.Id;
        Signal({leader.Id, leader.Score});
    }
}

AnnouncementActivationResult
AnnouncementControllerSoloDeathmatchLeaderChanged::ActivationCheck(const AnnouncementDefinition& definition,
                                                                   const AnnouncementSignalLeaderChanged& signal) {
    const players::Profile* leader = _profiles.TryGet(signal.NewLeadersId);
    const bool applies = leader && signal.Points >= definition.LeadersPoints;
    return applies ? AnnouncementActivationResult::Announce(definition, {{"leadersId", core::Plain(leader->Nickname)}})
                   : AnnouncementActivationResult();
}

} // namespace battle
