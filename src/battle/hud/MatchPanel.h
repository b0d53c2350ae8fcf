/*
 * Holds the widgets that show how a match stands, and the presenter that fills them. The view
 * creates its widgets in its member initialisers and makes no decisions. The presenter's Update
 * reads the match through the references it was given and writes the results into the view. Apart
 * from the text of the task, the presenter keeps nothing between updates.
 */
#pragma once

#include "battle/hud/Pieces.h"
#include "battle/map/GoalBoard.h"
#include "battle/players/LocalPlayer.h"
#include "battle/players/TeamStyles.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "match/GameModesConfig.h"
#include "match/GameplayStatistics.h"
#include "match/ScoreLine.h"
#include "match/Timers.h"
#include "match/states/GameplayStates.h"

namespace battle {

/// A letter in the colour of who has the point, and how far somebody has come with taking it.
class PointSign {
public:
    explicit PointSign(platform::Parent parent);

    // Safe to repeat on each update: it overwrites colours, progress and letter, but leaves
    // visibility to SetActive.
    void Show(const Goal& goal, const Color& owner, const Color& advancer);
    void SetActive(bool isActive) const { _ground.Object().SetActive(isActive); }

private:
    // Must stay the first member: the other two are created inside it, and members are initialised
    // in the order of their declaration.
    Image& _ground;
    Image& _progress;
    Text& _letter;
};

// The order of the members matters, because each ground has to exist before the texts and bars
// inside it. It also sets the order in which the widgets are created.
class MatchPanelView final : public shell::APanelView {
public:
    using APanelView::APanelView;

    Rectangle& clock = AddGround(panel, Placement::At({0.5f, 1}, {104, 46}, {0, -14}));
    // Ends 64 units before the right edge of the 104, which is 40 from the left, exactly where the
    // seconds start. The colon therefore stays in place when the minutes gain a digit.
    Number minutes{AddReadOut(clock, Placement::Inside(0, 0, 64, 0), Style::Heading, Align::End)};
    Text& seconds = AddReadOut(clock, Placement::Inside(40, 0, 0, 0), Style::Heading, Align::Start);
    // The offset of 95 is half the clock (52), a gap of 6 and half of this box (37). The other
    // score mirrors it.
    Image& ownGround = AddImage(panel, Placement::At({0.5f, 1}, {74, 46}, {-95, -14}), Sprite::Round(Style::Corner));
    Number own{AddReadOut(ownGround, Placement::Fill(), Style::Heading)};
    Image& othersGround = AddImage(panel, Placement::At({0.5f, 1}, {74, 46}, {95, -14}), Sprite::Round(Style::Corner));
    Number others{AddReadOut(othersGround, Placement::Fill(), Style::Heading)};
    Note leaders{panel, Placement::At({0.5f, 1}, {}, {0, -66}), Style::Body};

    Stack& points = AddStack(panel, Placement::At({0.5f, 1}, {0, 36}, {0, -70}), Direction::Right, 8);
    // All five exist from the start, and ShowPoints only shows or hides them, so a match never
    // creates signs while it runs.
    std::array<PointSign, 5> pointSigns{PointSign(points), PointSign(points), PointSign(points), PointSign(points),
                                        PointSign(points)};

    Rectangle& taking = AddGround(panel, Placement::At({0.5f, 1}, {240, 46}, {0, -114}));
    Text& takingWhat = AddReadOut(taking, Placement::Inside(14, 2, 70, 12), Style::Body, Align::Start);
    Number takingPercent{AddReadOut(taking, Placement::Inside(150, 2, 14, 12), Style::Body, Align::End)};
    Image& takingBar = AddBar(taking, Placement::Bottom(6, 12, 8), Style::Ink);

    Text& headline = AddReadOut(panel, Placement::At({0.5f, 1}, {900, 60}, {0, -128}), Style::Title);
    Note detail{panel, Placement::At({0.5f, 1}, {}, {0, -186}), Style::Body};
    Note keys{panel, Placement::At({0.5f, 0}, {}, {0, 116}), Style::Small};
};

/// How the match stands, and what it is about.
class MatchPanelPresenter final
    : public core::Extends<AHudPanelPresenter<MatchPanelView, EPanelType::MainPanel>, core::IUpdatable> {
public:
    // Only stores references, so everything passed in has to outlive the presenter.
    MatchPanelPresenter(shell::CanvasProvider& canvas, core::EntitiesContext& entities, const GoalBoard& goals,
                        const ILocalPlayerProvider& localPlayer, const ILocalPlayerTeamProvider& teams,
                        const ITeamColorStyleProvider& styles, const match::ITimer& timer,
                        const match::ScoreLine& score, const match::IDominationSettings& domination,
                        const match::ICommonSettingsHelper& common, const match::IGameplayFsm& fsm)
        : Extends(canvas),
          _entities(entities),
          _goals(goals),
          _localPlayer(localPlayer),
          _teams(teams),
          _styles(styles),
          _timer(timer),
          _score(score),
          _domination(domination),
          _common(common),
          _fsm(fsm) {}

    void Update(float deltaTime) override;

private:
    void ShowClock();
    // Shows the scores of both teams, or the leaders if the player's team has none.
    void ShowScore();
    void ShowPoints();
    /// How far one has come oneself.
    void ShowTaking();
    // Chooses the headline, the line below it and the hint about keys. It relies on ShowTaking
    // having run in the same update.
    void Tell();
    /// Once the flag is up.
    core::EPlayerTeam FlagTaker() const;
    // Returns the key of a text, empty while the box for taking is visible.
    const char* TellOfFlag() const;
    /// Metres to the nearest that is about to go off; infinite without one.
    float DistanceToBomb() const;
    Color ColorOf(core::EPlayerTeam team) const;

    core::EntitiesContext& _entities;
    const GoalBoard& _goals;
    const ILocalPlayerProvider& _localPlayer;
    const ILocalPlayerTeamProvider& _teams;
    const ITeamColorStyleProvider& _styles;
    const match::ITimer& _timer;
    const match::ScoreLine& _score;
    const match::IDominationSettings& _domination;
    const match::ICommonSettingsHelper& _common;
    const match::IGameplayFsm& _fsm;
    // Empty until the first update that needs it.
    Words _task; // what the match is about
};

} // namespace battle
