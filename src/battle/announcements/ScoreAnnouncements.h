#pragma once

#include "battle/announcements/Announcements.h"
#include "battle/players/LocalPlayer.h"
#include "core/mediation/Lifecycle.h"
#include "players/registry/Players.h"

// How the points stand, as the local player sees it.

namespace battle {

struct AnnouncementSignalTeamPoints {
    match::ERoundResult CurrentResult = match::ERoundResult::Draw;
    bool FirstPoints = false;
    int32_t PointsGap = 0;
    int32_t PlayerPointsToWin = 0;
    int32_t EnemyPointsToWin = 0;

    static AnnouncementSignalTeamPoints Of(int32_t own, int32_t others, const match::IDeathmatchSettings& settings);
};

/// Says each thing once in a match: who is ten ahead may soon be that again.
class APointsAnnouncementController
    : public core::Extends<
          AAnnouncementController<EAnnouncementControllerKind::TeamPoints, AnnouncementSignalTeamPoints>,
          core::IDisposable> {
public:
    explicit APointsAnnouncementController(const match::IDeathmatchSettings& settings) : _settings(settings) {}

    AnnouncementActivationResult ActivationCheck(const AnnouncementDefinition& definition,
                                                 const AnnouncementSignalTeamPoints& signal) override;
    void Dispose() override { _scoring.End(); }

protected:
    void SignalPoints(int32_t own, int32_t others) { Signal(AnnouncementSignalTeamPoints::Of(own, others, _settings)); }

    core::Lifetime _scoring;

private:
    const match::IDeathmatchSettings& _settings;
    std::vector<const AnnouncementDefinition*> _said;
};

class AnnouncementControllerTeamPoints final : public core::Extends<APointsAnnouncementController> {
public:
    AnnouncementControllerTeamPoints(const match::ITeamStatistics& points, const ILocalPlayerTeamProvider& teams,
                                     const match::IDeathmatchSettings& settings)
        : Extends(settings) {
        points.OnChangeTeamPoints().Subscribe(_scoring, [&points, &teams, this] {
            SignalPoints(points.GetTeamScore(teams.GetTeam()), points.GetTeamScore(teams.GetEnemyTeam()));
        });
    }
};

/// Against the best of the others.
class AnnouncementControllerSoloDeathmatchPoints final : public core::Extends<APointsAnnouncementController> {
public:
    AnnouncementControllerSoloDeathmatchPoints(const match::ISoloDeathmatchStatistics& points,
                                               const ILocalPlayerProvider& localPlayer,
                                               const match::ISoloDeathmatchLeaderProvider& leaders,
                                               const match::IDeathmatchSettings& settings)
        : Extends(settings) {
        points.OnPlayerScoreAdd().Subscribe(_scoring, [&points, &localPlayer, &leaders, this] {
            const core::EntityId self = localPlayer.EntityId();
            SignalPoints(points.GetPlayerScore(self), GetRival(leaders, self).Score);
        });
    }
};

struct AnnouncementSignalLeaderChanged {
    core::EntityId NewLeadersId;
    int32_t Points = 0;
};

class AnnouncementControllerSoloDeathmatchLeaderChanged final
    : public core::Extends<AAnnouncementController<EAnnouncementControllerKind::DeathmatchLeaderChanged,
                                                   AnnouncementSignalLeaderChanged>,
                           core::IDisposable> {
public:
    AnnouncementControllerSoloDeathmatchLeaderChanged(const match::ISoloDeathmatchLeaderProvider& leaders,
                                                      const match::ISoloDeathmatchStatistics& points,
                                                      const players::IProfileDatabase& profiles)
        : _profiles(profiles) {
        leaders.OnLeaderChanged().Subscribe(_changes, [&points, this](core::EntityId leader) {
            Signal({leader, points.GetPlayerScore(leader)});
        });
    }

    AnnouncementActivationResult ActivationCheck(const AnnouncementDefinition& definition,
                                                 const AnnouncementSignalLeaderChanged& signal) override;
    void Dispose() override { _changes.End(); }

private:
    const players::IProfileDatabase& _profiles;
    core::Lifetime _changes;
};

} // namespace battle
