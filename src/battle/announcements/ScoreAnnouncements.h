#pragma once

#include "battle/announcements/Announcements.h"
#include "battle/players/LocalPlayer.h"
#include "core/mediation/Updatables.h"
#include "match/MatchStatus.h"
#include "players/registry/Players.h"

// Announcements about the score, from the local player's point of view.

namespace battle {

struct AnnouncementSignalTeamPoints {
    /// The points of the player's side and of the opponents, in that order.
    using Score = std::pair<int32_t, int32_t>;

    match::ERoundResult CurrentResult = match::ERoundResult::Draw;
    bool FirstPoints = false;
    int32_t PointsGap = 0;
    int32_t PointsGapBefore = 0;
    int32_t PlayerPointsToWin = 0;
    int32_t EnemyPointsToWin = 0;

    static AnnouncementSignalTeamPoints Of(const Score& before, const Score& now,
                                           const match::IDeathmatchSettings& settings);
};

/// Announces changes to the score, but not the score at the time of joining.
class APointsAnnouncementController
    : public core::Extends<
          AAnnouncementController<EAnnouncementControllerKind::TeamPoints, AnnouncementSignalTeamPoints>,
          core::IUpdatable> {
public:
    APointsAnnouncementController(const match::MatchStatus& matchStatus, const match::IDeathmatchSettings& settings)
        : _matchStatus(matchStatus), _settings(settings) {}

    AnnouncementActivationResult ActivationCheck(const AnnouncementDefinition& definition,
                                                 const AnnouncementSignalTeamPoints& signal) override;
    void Update(float deltaTime) final;

protected:
    using Score = AnnouncementSignalTeamPoints::Score;

    /// Returns the current score, or nullopt before the local player has joined.
    virtual std::optional<Score> CurrentScore() const = 0;

    const match::MatchStatus& _matchStatus;

private:
    const match::IDeathmatchSettings& _settings;
    std::optional<Score> _points;
};

class AnnouncementControllerTeamPoints final : public core::Extends<APointsAnnouncementController> {
public:
    AnnouncementControllerTeamPoints(const match::MatchStatus& matchStatus, const ILocalPlayerTeamProvider& teams,
                                     const match::IDeathmatchSettings& settings)
        : Extends(matchStatus, settings), _teams(teams) {}

private:
    std::optional<Score> CurrentScore() const override;

    const ILocalPlayerTeamProvider& _teams;
};

/// Announces the player's score in free-for-all modes, compared with the best opponent's.
class AnnouncementControllerSoloDeathmatchPoints final : public core::Extends<APointsAnnouncementController> {
public:
    AnnouncementControllerSoloDeathmatchPoints(const match::MatchStatus& matchStatus,
                                               const ILocalPlayerProvider& localPlayer,
                                               const match::IDeathmatchSettings& settings)
        : Extends(matchStatus, settings), _localPlayer(localPlayer) {}

private:
    std::optional<Score> CurrentScore() const override;

    const ILocalPlayerProvider& _localPlayer;
};

struct AnnouncementSignalLeaderChanged {
    core::EntityId NewLeadersId;
    int32_t Points = 0;
};

class AnnouncementControllerSoloDeathmatchLeaderChanged final
    : public core::Extends<AAnnouncementController<EAnnouncementControllerKind::DeathmatchLeaderChanged,
                                                   AnnouncementSignalLeaderChanged>,
                           core::IUpdatable> {
public:
    AnnouncementControllerSoloDeathmatchLeaderChanged(const match::MatchStatus& matchStatus,
                                                      const players::IProfileDatabase& profiles)
        : _matchStatus(matchStatus), _profiles(profiles) {}

    AnnouncementActivationResult ActivationCheck(const AnnouncementDefinition& definition,
                                                 const AnnouncementSignalLeaderChanged& signal) override;
    void Update(float deltaTime) override;

private:
    const match::MatchStatus& _matchStatus;
    const players::IProfileDatabase& _profiles;
    std::optional<core::EntityId> _leader;
};

} // namespace battle
