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

// Elements shared by the windows after a match.

namespace menu {

constexpr float ResultMargin = 24; // distance of buttons from the edges of the screen

/// Provides a picture of the map on which the match was played.
class MatchLocation final {
public:
    MatchLocation(const shell::MapImages& pictures, const players::MatchInfo& match)
        : _pictures(pictures), _match(match) {}

    shell::MapImage Picture() const { return _pictures.BackgroundOf(_match.Scene); }

private:
    const shell::MapImages& _pictures;
    const players::MatchInfo& _match;
};

/// Adds the button in the lower left corner that opens the match's menu. The Escape key does the same.
Button& AddPauseButton(Rectangle& window);
/// Adds the button in the lower right corner that opens the next window.
Button& AddNextButton(Rectangle& window);
/// Adds a countdown to the left of `next`.
Text& AddClock(Button& next);

/// Returns the colour of the medal for a place: gold, silver or bronze. nullopt below third place.
std::optional<platform::Color> MedalColorOf(int32_t place);

/// Shows the player's result, or that the match was cut short.
void ShowResult(Text& text, const meta::GameResultModel& result);

/// The local player's soldier on the left of a window, in front of a glow.
class LocalPlayerFigureView final {
public:
    explicit LocalPlayerFigureView(platform::Parent parent);

    void Show(const Podium& podium, match::ERoundResult result);

private:
    platform::Image& _light;
    platform::Stage& _stage;
};

/// A reward with its picture, name and amount.
class RewardTile final : public platform::Component {
public:
    static constexpr platform::Vector2 Size{92, 100};
    static constexpr float MaxWidth = 150; // tiles widen up to this size if there is room, so that long names fit

    /// Shows a reward. `amount` is empty for a single item.
    void Show(const ItemImage& picture, const LocalisedText& name, const LocalisedText& amount);

private:
    platform::Plate& _plate = Object().Add<platform::Plate>(Style::Faded(Style::Raised, 0.8f), Style::Edge);
    platform::Image& _picture = AddImage(*this, Placement::Inside(6, 9, 6, 36), platform::Sprite::Plain());
    Text& _name = AddText(*this, Placement::Bottom(38, 4, 1), "",
                          {.size = Style::Small - 2, .align = platform::Align::Middle, .wraps = true});
    /// In the corner that the pictures of coins and keys leave free.
    Text& _amount =
        AddText(*this, Placement::Top(18, 5, 2), "", {.font = &platform::Font::Bold(), .size = Style::Small - 1});
};
/// Makes the next hidden tile of a row visible and returns it. Adds a tile if all are visible.
RewardTile& NextTile(Stack& row);
void HideAll(const Stack& list);
/// Returns a hidden element of the list, or null if all are visible.
platform::SceneObject* FindFree(const Stack& list);

/// The header: the result, the mode and, in modes that have them, the team scores.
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

/// Takes the player from the first windows after a match to their earnings. These windows share one countdown. When it
/// ends, the earnings open automatically.
class ResultCountdown final {
public:
    static constexpr float Seconds = 15;

    ResultCountdown(platform::Host& host, shell::WindowsController& windows, reports::IAnalytics& analytics)
        : _host(host), _windows(windows), _analytics(analytics) {}

    void Start() { _left = Seconds; }
    float Left() const { return _left; }
    /// Makes `next` open the player's earnings, and runs the countdown until `subscribed` ends. `window` is the name
    /// for analytics.
    void ContinueToEarnings(core::Lifetime& subscribed, const char* window, Text& clock, Button& next,
                            const meta::GameResultModel& result);

private:
    core::Routine Run(Text& clock, Button& next);

    platform::Host& _host;
    shell::WindowsController& _windows;
    reports::IAnalytics& _analytics;
    float _left = 0;
};

/// Plays an animated sequence, which players can speed up. It pauses while another window covers it.
class SequencePlayer final : public platform::AAnimator {
public:
    void Start(core::Routine sequence) {
        _speed = 1;
        Play(std::move(sequence));
    }
    /// Makes a press on `area` speed up the sequence. Enter does the same unless another default button is visible.
    void SpeedUpOnPress(Button& area);
    void OnUpdate(float deltaSeconds) override { AAnimator::OnUpdate(deltaSeconds * _speed); }
    void OnDisabled() override {}

private:
    float _speed = 1;
    core::Lifetime _subscriptions;
};

/// Shows a hidden button, which grows to its full size.
core::Routine GrowIn(Button& button, float seconds);

} // namespace menu
