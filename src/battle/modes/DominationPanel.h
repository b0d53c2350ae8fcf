#pragma once

#include "battle/hud/screen/TextMessageShower.h"
#include "battle/map/GoalBoard.h"
#include "battle/modes/ScorePanel.h"
#include "match/modes/CapturePoints.h"

#include <deque>

namespace battle {

/// The HUD sign of a capture point: its letter on a background in the owner's colour, and the capture progress. An
/// exclamation mark means that both teams are at the point.
class PointSign {
public:
    explicit PointSign(platform::Parent parent);

    void Show(const Goal& goal, const Color& owner, const Color& advancer);

private:
    Image& _background;
    Image& _progress;
    Text& _letter;
};

class DominationGameInfoPanelView final : public DeathmatchGameInfoWithLimitsPanelView {
public:
    explicit DominationGameInfoPanelView(Rectangle& panel) : DeathmatchGameInfoWithLimitsPanelView(panel) {
        largeCountdown.Object().Get<Rectangle>().placement.position.x = -200; // leaves room for the capture progress
    }

    /// Returns the sign for the point with this index, creating it if necessary.
    PointSign& Sign(size_t index);

    Stack& points = AddStack(panel, Placement::At({0.5f, 1}, {0, HudStyle::GoalsHeight}, {0, -HudStyle::GoalsTop}),
                             Direction::Right, 8);
    Image& progress =
        AddImage(panel, Placement::At({0.5f, 1}, {240, HudStyle::ProgressHeight}, {0, -HudStyle::ProgressTop}),
                 Sprite::Round(Style::Corner));
    Text& progressHeader = AddHudText(progress, Placement::Inside(14, 0, 70, 10), Style::Body, Align::Start);
    NumberText progressPercent{AddHudText(progress, Placement::Inside(150, 0, 14, 10), Style::Body, Align::End)};
    Image& progressFill = AddBar(progress, Placement::Bottom(5, 12, 5), Style::TextColor);

    /// Announces captured points. Hidden while the local player is capturing one.
    Image& news =
        AddImage(panel, Placement::At({0.5f, 1}, {280, HudStyle::ProgressHeight}, {0, -HudStyle::ProgressTop}),
                 Sprite::Round(Style::Corner));
    Text& newsText = AddHudText(news, Placement::Fill(), Style::Body);
    TextMessageShower newsShower{news.Area()};

private:
    std::deque<PointSign> _signs;
};

class DominationGameInfoPanelPresenter final
    : public core::Extends<AHudPanelPresenter<DominationGameInfoPanelView, EPanelType::MainPanel>, core::IUpdatable,
                           match::ICapturePointStateChangedListener> {
public:
    DominationGameInfoPanelPresenter(shell::CanvasProvider& canvas, const match::MatchStatus& matchStatus,
                                     const GoalBoard& goals, const ILocalPlayerTeamProvider& teams,
                                     const ITeamColorStyleProvider& styles, const match::IDominationSettings& settings)
        : Extends(canvas),
          _matchStatus(matchStatus),
          _goals(goals),
          _teams(teams),
          _styles(styles),
          _limit(settings.ScoreLimit()) {}

    void Update(float deltaTime) override;
    void OnCapturePointStateChanged(const match::CapturePointStateChangedSignal& signal) override;

private:
    void ShowPoints();
    /// Shows the progress of the point that the local player is capturing.
    void ShowProgress();
    Color ColorOf(game::EPlayerTeam team) const { return _styles.GetOwnerColor(team, Style::Raised); }

    const match::MatchStatus& _matchStatus;
    const GoalBoard& _goals;
    const ILocalPlayerTeamProvider& _teams;
    const ITeamColorStyleProvider& _styles;
    const int32_t _limit;
};

} // namespace battle
