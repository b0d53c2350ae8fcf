#pragma once

#include "game/modes/GameModeEvents.h"
#include "menu/modes/NewContent.h"
#include "menu/rewards/RewardCards.h"
#include "meta/rewards/DailyReward.h"
#include "platform/host/Host.h"
#include "reports/Analytics.h"
#include "shell/audio/Sounds.h"
#include "shell/windows/WindowBases.h"

namespace menu {

/// Gives the player the daily reward and reports it to analytics. Returns nullopt if no reward is due.
std::optional<meta::IDailyRewardController::Taken> TakeDailyReward(meta::IDailyRewardController& rewards,
                                                                   reports::IAnalytics& analytics);

enum class EDailyRewardStatus { Taken, Available, NotAvailable };

/// A day in the list of daily rewards. Durations are in seconds.
class DailyRewardItemView final : public platform::Component {
public:
    static constexpr platform::Vector2 Size{152, 268};

    struct AnimationSettings {
        float FadeDuration = 0.8f;
        float CheckmarkDuration = 0.5f;
        platform::Vector2 TakenImageStart{0, 80}; // relative to the final position
        float FadeOutDuration = 0.5f;             // for fading in the highlight of the next day, despite the name
    };

    void InitDaily(EDailyRewardStatus status, const LocalisedText& day);
    void HideArrow() { _arrow.Object().SetActive(false); }
    core::Routine Fade();
    core::Routine CheckOff();
    /// Highlights this day's reward as the next one.
    core::Routine LightUp();

private:
    AnimationSettings _times;
    Text& _day = AddText(*this, Placement::Top(30), "",
                         {.font = &platform::Font::Bold(), .size = Style::Small, .align = platform::Align::Middle});
    platform::Image& _glow =
        AddImage(*this, Placement::Inside(0, 34, 0, 0), platform::Sprite::Soft(Style::Corner, 20), Style::Accent);

public:
    LootBoxItemView& reward = AddRewardCard(*this, Placement::Inside(0, 34, 0, 0));

private:
    platform::Image& _taken =
        AddImage(*this, Placement::Middle({84, 84}), platform::Sprite::Symbol("check"), Style::Good);
    platform::Image& _arrow =
        AddImage(*this, Placement::At({0, 0.5f}, {18, 18}, {-19, -10}), platform::Sprite::Symbol("right"));
};

class DailyRewardPopupView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    Rectangle& panel = platform::AddPanel(AddDimmer(window), Placement::Middle({1248, 470}));
    Text& title = AddText(panel, Placement::Top(44, 32, 22), "Windows/Daily", TextOf(Style::Heading));
    Stack& week =
        AddStack(panel, Placement::Middle({0, DailyRewardItemView::Size.y}, {0, 4}), platform::Direction::Right, 20);
    Button& take = AsBackButton(
        AddButton(panel, Placement::At({0.5f, 0}, {320, 60}, {0, 24}), "Windows/Daily.Take", "gift", ButtonKind::Main));
    Text& timeRemains =
        AddText(panel, {{0, 0}, {1, 0}, {0, 0}, {32, 24}, {-260, 60}}, "", {.size = Style::Body, .shrinks = true});
    Button& close = AsBackButton(AddButton(panel, Placement::At({1, 0}, {180, 60}, {-32, 24}), "Windows/Ok"));

    std::vector<DailyRewardItemView*> days; // of this week

    void OnCreated() override { LightUp(take); }
    /// Shows either the button for claiming the reward, or the time until the next one.
    void UpdateView(std::chrono::milliseconds remaining, bool isAvailable);
    void ShowWeek(std::span<const RewardContent> rewards);
};

/// This week's rewards, with a button for claiming today's. It isn't managed by the window system: it opens on top of
/// any window, which stays open.
class DailyRewardPopupPresenter final : public core::Extends<shell::AWindowPresenter<DailyRewardPopupView>> {
public:
    static constexpr float Seconds = 3; // until it closes after the player has claimed the reward

    DailyRewardPopupPresenter(shell::CanvasProvider& canvas, platform::Host& host,
                              meta::IDailyRewardController& rewards, const RewardItemViewBuilder& cards,
                              shell::IUiSoundController& sounds, reports::IAnalytics& analytics)
        : Extends(canvas), _host(host), _rewards(rewards), _cards(cards), _sounds(sounds), _analytics(analytics) {}

    void Subscribe() override;

private:
    void ShowWeek();
    core::Routine Watch();
    void Take();
    core::Routine PlayReward(size_t today, std::optional<RewardContent> duplicate);

    platform::Host& _host;
    meta::IDailyRewardController& _rewards;
    const RewardItemViewBuilder& _cards;
    shell::IUiSoundController& _sounds;
    reports::IAnalytics& _analytics;
};

/// Opens the window for daily rewards as soon as one is due, unless newly unlocked content is being shown or a match is
/// about to start.
class DailyRewardViewAdapter final : public core::Implements<core::IDisposable> {
public:
    DailyRewardViewAdapter(DailyRewardPopupPresenter& popup, const meta::IDailyRewardController& rewards,
                           const NewContentUnlockedPanelPresenter& newContent, const game::IGameModeSwitcher& switcher,
                           platform::Host& host)
        : _popup(popup), _rewards(rewards), _newContent(newContent), _switcher(switcher), _host(host) {}

    /// Starts checking for rewards. Call this when the menu has become visible.
    void Init();
    void Open();
    /// Closes the window when its scene ends, because the window system doesn't do that.
    void Dispose() override {
        _lifetime.End();
        _popup.Unsubscribe();
    }

private:
    core::Routine Poll();

    DailyRewardPopupPresenter& _popup;
    const meta::IDailyRewardController& _rewards;
    const NewContentUnlockedPanelPresenter& _newContent;
    const game::IGameModeSwitcher& _switcher;
    platform::Host& _host;
    core::Lifetime _lifetime;
};

} // namespace menu
