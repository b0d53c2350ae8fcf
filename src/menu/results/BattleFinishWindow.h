#pragma once

#include "menu/results/Podium.h"
#include "menu/results/ResultWidgets.h"
#include "menu/results/StatisticsWindow.h"
#include "platform/ui/widgets/Confetti.h"
#include "platform/ui/widgets/Stage.h"
#include "shell/audio/Sounds.h"
#include "shell/windows/WindowBases.h"

namespace menu {

/// The label below one of the podium's places.
class BattleFinishUserView final : public platform::Component {
public:
    /// Shows a player's name and score. `player` is null if the place is empty.
    void Init(const meta::BattleFinishPlayerData* player, bool hasTeams);

private:
    platform::Plate& _plate = Object().Add<platform::Plate>(Style::Panel, Style::Edge, Style::ShadowReach);
    /// The background in the team's colour.
    platform::Image& _background = AddImage(*this, Placement::Fill(), platform::Sprite::Round(Style::Corner));
    platform::Image& _own =
        AddImage(*this, Placement::Fill(-3), platform::Sprite::Line(Style::Corner + 3, 3), Style::Accent);
    platform::Image& _best =
        AddImage(*this, Placement::Left(26, 0, 12), platform::Sprite::Symbol("star"), Style::Accent);
    Text& _nickname =
        AddText(*this, Placement::Fill(), "", {.font = &platform::Font::Bold(), .size = Style::Body, .shrinks = true});
    /// Shows whether the player is on the local player's team.
    Text& _team = AddText(*this, Placement::Fill(), "", {.size = Style::Small, .shrinks = true});
    Text& _score = AddText(*this, Placement::Right(70, 0, 14), "", TextOf(Style::Heading, platform::Align::End));
};

/// The local player's own place and score, which are shown even if the player isn't on the podium.
class LocalPlayerResultView final {
public:
    explicit LocalPlayerResultView(Rectangle& window)
        : _area(AddRectangle(window, "Own", Placement::At({0, 0}, {292, 60}, {96, ResultMargin}))) {
        _area.Object().Add<platform::Plate>(Style::Panel, Style::Accent, Style::ShadowReach);
    }

    /// Shows the place on a medal, which is grey for players who aren't on the podium, and the score. Hides everything
    /// if `own` is nullopt, because spectators have no result.
    void Show(const std::optional<PlayerTableRowRecord>& own, bool isOnPodium);

private:
    Rectangle& _area;
    platform::Image& _medal =
        AddImage(_area, Placement::At({0, 0.5f}, {46, 46}, {8, 0}), platform::Sprite::Round(23), Style::Accent);
    Text& _place =
        AddText(_medal, Placement::Fill(), "",
                {.font = &platform::Font::Bold(), .size = Style::Heading - 2, .align = platform::Align::Middle},
                Style::DarkTextColor);
    Text& _text = AddText(_area, Placement::Inside(66, 4, 10, 28), "Windows/Results.OwnPlace",
                          {.font = &platform::Font::Bold(), .size = Style::Body, .shrinks = true});
    Text& _score = AddText(_area, Placement::Inside(66, 32, 10, 6), "", {.size = Style::Small, .shrinks = true},
                           Style::FaintTextColor);
};

class BattleFinishWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    WindowBackground background{window};
    platform::Image& light = AddImage(window, Placement::Middle({560, 340}, {0, 20}), platform::Sprite::Soft(170, 160),
                                      Style::Faded(Style::Armour, 0.22f));
    platform::Stage& podium = AddPodium(window);
    BattleFinishHeaderView header{window};
    platform::Confetti& confetti =
        AddRectangle(window, "Confetti", Placement::Fill()).Object().Add<platform::Confetti>();
    /// Ordered by place, starting with the winner.
    std::array<BattleFinishUserView*, 3> users{&AddUser(0), &AddUser(-1), &AddUser(1)};

    Button& pause = AddPauseButton(window);
    LocalPlayerResultView own{window};
    Button& results =
        AddButton(window, Placement::At({0.5f, 0}, {260, 60}, {0, ResultMargin}), "Windows/Results.Table", "people");
    Button& next = AddNextButton(window);
    Text& clock = AddClock(next);

    void ShowPodium(const std::function<void(platform::SceneObject&)>& build);

private:
    static constexpr float VisibleMetres = 6;
    static constexpr platform::Vector2 PodiumSize{930, 450};

    static platform::Stage& AddPodium(Rectangle& window);
    BattleFinishUserView& AddUser(float side);
};

/// The first window after a match, with its three best players.
class BattleFinishWindowPresenter final
    : public core::Extends<shell::AWindowPresenter<BattleFinishWindowView>, shell::IMatchResult> {
public:
    BattleFinishWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows, const Podium& podium,
                                const PlayerTable& players, ResultCountdown& countdown,
                                const match::ICommonSettingsHelper& mode, reports::IAnalytics& analytics,
                                shell::IUiSoundController& sounds, MatchLocation& location)
        : Extends(canvas),
          _windows(windows),
          _podium(podium),
          _players(players),
          _countdown(countdown),
          _mode(mode),
          _analytics(analytics),
          _sounds(sounds),
          _location(location) {}

    void Open(const meta::BattleFinishModel& model) override;
    void Subscribe() override;

private:
    shell::WindowsController& _windows;
    const Podium& _podium;
    const PlayerTable& _players;
    ResultCountdown& _countdown;
    const match::ICommonSettingsHelper& _mode;
    reports::IAnalytics& _analytics;
    shell::IUiSoundController& _sounds;
    MatchLocation& _location;
    meta::BattleFinishModel _model;
};

} // namespace menu
