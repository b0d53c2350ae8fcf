#pragma once

#include "battle/map/GoalBoard.h"
#include "battle/modes/ScorePanel.h"
#include "core/entities/EntitiesContext.h"
#include "players/character/Character.h"

#include <deque>

namespace battle {

/// One icon for each player of a team, with living players first.
class TeamLives {
public:
    explicit TeamLives(Stack& row) : _row(row) {}

    void Show(int32_t total, int32_t alive, const Color& color);

private:
    Stack& _row;
    std::vector<platform::Handle<Image>> _signs;
};

/// A pulsing frame around the match clock while the flag decides the round. Each pulse shrinks and fades.
class ClockPulse final : public platform::Component {
public:
    void OnEnabled() override { _seconds = 0; }
    void OnUpdate(float deltaSeconds) override;

private:
    float _seconds = 0; // since the current pulse began
};

class GunfightGameInfoPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    /// Shows the time left in the current phase of the round. If `seconds` is negative, no time limit is running.
    /// `isFlag` means that the flag decides the round.
    void ShowTime(int32_t seconds, bool isFlag);

    Image& pulse = AddImage(panel, Placement{{0.5f, 1}, {0.5f, 1}, {0.5f, 0.5f}, {0, -37}, {140, 46}},
                            Sprite::Line(Style::Corner, 3), Style::Accent);
    ClockPulse& pulseAnimator = pulse.Object().Add<ClockPulse>();
    MatchClock clock{panel, 140, 32};
    Image& modeImage = AddImage(clock.background, {}, Sprite::Symbol("time"));
    Rectangle& allyBackground = AddHudBackground(panel, Placement{{0.5f, 1}, {0.5f, 1}, {1, 1}, {-76, -14}, {0, 46}});
    TeamLives allies{AddLives(allyBackground)};
    Rectangle& enemyBackground = AddHudBackground(panel, Placement{{0.5f, 1}, {0.5f, 1}, {0, 1}, {76, -14}, {0, 46}});
    TeamLives enemies{AddLives(enemyBackground)};
    /// Describes the state of the flag, or warns of a nearby bomb.
    TextBanner objectiveHint{panel, Placement::At({0.5f, 1}, {}, {0, -HudStyle::GoalsTop}), Style::Body};

private:
    static Stack& AddLives(Rectangle& background);
};

/// Shows the time left, how many players are alive, and a hint about the flag or a nearby bomb.
class GunfightGameInfoPanelPresenter final
    : public core::Extends<AHudPanelPresenter<GunfightGameInfoPanelView, EPanelType::MainPanel>, core::IUpdatable> {
public:
    GunfightGameInfoPanelPresenter(shell::CanvasProvider& canvas, const match::MatchStatus& matchStatus,
                                   const players::ICharacterDatabase& characters, const GoalBoard& goals,
                                   const core::EntitiesContext& entities, const ILocalPlayerProvider& localPlayer,
                                   const ILocalPlayerTeamProvider& teams, const ITeamColorStyleProvider& styles)
        : Extends(canvas),
          _matchStatus(matchStatus),
          _characters(characters),
          _goals(goals),
          _entities(entities),
          _localPlayer(localPlayer),
          _teams(teams),
          _styles(styles) {}

    void Update(float deltaTime) override;

private:
    void ShowLives(TeamLives& lives, game::EPlayerTeam team) const;
    const char* ObjectiveHint() const;
    /// Returns the flag, or null until it has been raised.
    const Goal* Flag() const;
    const char* FlagText(const Goal& flag) const;
    bool IsNearBomb() const;

    const match::MatchStatus& _matchStatus;
    const players::ICharacterDatabase& _characters;
    const GoalBoard& _goals;
    const core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    const ILocalPlayerTeamProvider& _teams;
    const ITeamColorStyleProvider& _styles;
};

} // namespace battle
