#pragma once

#include "core/runtime/Tween.h"
#include "menu/WindowBackground.h"
#include "menu/results/Podium.h"
#include "menu/rewards/RewardInfo.h"
#include "meta/results/BattleFinish.h"
#include "platform/host/Host.h"
#include "platform/ui/Animators.h"
#include "platform/ui/widgets/Stage.h"
#include "reports/Analytics.h"
#include "shell/windows/WindowsController.h"

// What the windows after a match have in common.

namespace menu {

constexpr float ResultMargin = 24; // from the screen's edges to what lies there

/// The place where the match was.
class MatchLocation final {
public:
    MatchLocation(const shell::MapImages& pictures, const players::MatchInfo& match)
        : _pictures(pictures), _match(match) {}

    shell::MapImage Picture() const { return _pictures.BackgroundOf(_match.Scene); }

private:
    const shell::MapImages& _pictures;
    const players::MatchInfo& _match;
};

/// The button at the lower left that Escape presses: to the match's menu.
Button& AddPauseButton(Rectangle& window);
/// The button at the lower right that leads on.
Button& AddNextButton(Rectangle& window);
/// Left of that button, which will be pressed when no time is left.
Text& AddClock(Button& next);

/// Says who has won, if anybody has.
void ShowResult(Text& text, const meta::GameResultModel& result);

/// One's own figure at the left of a window, in the light.
class LocalPlayerFigureView final {
public:
    explicit LocalPlayerFigureView(platform::Parent parent);

    void Show(const Podium& podium, match::ERoundResult result);

private:
    platform::Image& _light;
    platform::Stage& _stage;
};

/// A thing that one got or will get: its picture, its name, and how many there are.
class RewardTile final : public platform::Component {
public:
    static constexpr platform::Vector2 Size{92, 100};
    static constexpr float MostWidth = 150; // for names

    /// The amount is empty for what there is one of.
    void Show(const ItemImage& picture, const LocalisedText& name, const LocalisedText& amount);

private:
    platform::Plate& _plate = Object().Add<platform::Plate>(Style::Faded(Style::Raised, 0.8f), Style::Edge);
    platform::Image& _picture = AddImage(*this, Placement::Inside(6, 5, 6, 39), platform::Sprite::Plain());
    Text& _name = AddText(*this, Placement::Bottom(38, 4, 1), "",
                          {.size = Style::Small - 2, .align = platform::Align::Middle, .wraps = true});
};
/// The next tile of a row that isn't in sight yet.
RewardTile& NextTile(Stack& row);
void HideAll(const Stack& list);
/// A tile that isn't in sight, or null.
platform::SceneObject* FindFree(const Stack& list);

/// The header: who has won, at what, and how high.
class BattleFinishHeaderView final {
public:
    static constexpr float Height = 112;

    explicit BattleFinishHeaderView(Rectangle& window)
        : _area(AddRectangle(window, "Header", Placement::Top(Height, 0, 12))) {}

    void Show(const meta::BattleFinishModel& model, const match::ICommonSettingsHelper& mode, bool hasScore = true);

private:
    Text& AddScore(float side, const platform::Color& color);

    Rectangle& _area;
    Text& _title =
        AddText(_area, Placement::Top(64), "",
                {.font = &platform::Font::Bold(), .size = Style::Title + 8, .align = platform::Align::Middle});
    Text& _mode = AddText(_area, Placement::Top(32, 0, 68), "", TextOf(Style::Body, platform::Align::Middle),
                          Style::FaintTextColor);
    Text& _blue = AddScore(-1, Style::Armour);
    Text& _red = AddScore(1, Style::Bad);
};

/// Leads the first windows after a match on to what it has brought. They share the time for that: when nobody has
/// pressed by then, they go on by themselves.
class ResultCountdown final {
public:
    static constexpr float Seconds = 15;

    ResultCountdown(platform::Host& host, shell::WindowsController& windows, reports::IAnalytics& analytics)
        : _host(host), _windows(windows), _analytics(analytics) {}

    void Start() { _left = Seconds; }
    float Left() const { return _left; }
    /// Counts down and leads on, as long as the window of that name is on top.
    void LeadOn(core::Lifetime& subscribed, const char* window, Text& clock, Button& next,
                const meta::GameResultModel& result);

private:
    core::Routine Run(Text& clock, Button& next);

    platform::Host& _host;
    shell::WindowsController& _windows;
    reports::IAnalytics& _analytics;
    float _left = 0;
};

/// Tells something step by step. Who has seen it often presses on, and it goes faster. While another window lies over
/// it, it waits.
class SequencePlayer final : public platform::AAnimator {
public:
    void Start(core::Routine sequence) {
        _pace = 1;
        Play(std::move(sequence));
    }
    /// Pressed there, or by Enter as long as nothing else leads on, it hurries.
    void HurryBy(Button& area);
    void OnUpdate(float deltaSeconds) override { AAnimator::OnUpdate(deltaSeconds * _pace); }
    void OnDisabled() override {}

private:
    float _pace = 1;
    core::Lifetime _listening;
};

/// Lets a button grow out of nothing. Until then it can't be pressed.
core::Routine GrowIn(Button& button, float seconds);

} // namespace menu
