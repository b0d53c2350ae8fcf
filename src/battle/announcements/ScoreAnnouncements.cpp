#include "battle/announcements/ScoreAnnouncements.h"

#include <cstdlib>

namespace battle {

using match::ERoundResult;
using Points = AnnouncementSignalTeamPoints;

Points Points::Of(int32_t own, int32_t others, const match::IDeathmatchSettings& settings) {
    const int32_t first = settings.ScorePerKill();
    return {.CurrentResult = own > others   ? ERoundResult::Win
                             : own < others ? ERoundResult::Lose
                                            : ERoundResult::Draw,
            .FirstPoints = (own == 0 || others == 0) && (own == first || others == first),
            .PointsGap = std::abs(own - others),
            .PlayerPointsToWin = settings.ScoreLimit() - own,
            .EnemyPointsToWin = settings.ScoreLimit() - others};
}

static bool Holds(const AnnouncementDefinition& definition, const Points& points) {
    if (points.CurrentResult != definition.CurrentResult) {
        return false;
    }
    if ((points.FirstPoints && definition.FirstPoints) || points.PointsGap == definition.PointsGap) {
        return true;
    }
    const int32_t toWin =
        points.CurrentResult == ERoundResult::Lose ? points.EnemyPointsToWin : points.PlayerPointsToWin;
    return definition.PointsToWin > 0 && definition.PointsToWin == toWin;
}

AnnouncementActivationResult APointsAnnouncementController::ActivationCheck(const AnnouncementDefinition& definition,
                                                                            const Points& signal) const {
    const bool isNews = Holds(definition, signal) && !(_before && Holds(definition, *_before));
    return isNews ? AnnouncementActivationResult::Say(definition) : AnnouncementActivationResult();
}

void APointsAnnouncementController::SignalPoints(int32_t own, int32_t others) {
    const Points points = Points::Of(own, others, _settings);
    Signal(points);
    _before = points;
}

AnnouncementActivationResult AnnouncementControllerSoloDeathmatchLeaderChanged::ActivationCheck(
    const AnnouncementDefinition& definition, const AnnouncementSignalLeaderChanged& signal) const {
    const players::Profile* leader = _profiles.TryGet(signal.NewLeadersId);
    const bool isMeant = leader && signal.Points >= definition.LeadersPoints;
    return isMeant ? AnnouncementActivationResult::Say(definition, {{"leadersId", core::Plain(leader->Nickname)}})
                   : AnnouncementActivationResult();
}

} // namespace battle
