/*
 * Celebrates a new rank with the local player's figure, the insignia and the rewards for the
 * levels gained. Open only stores the earlier level. Subscribe fills the view from the current
 * level and starts ShowNewRank, which plays the sound, turns the insignia, reveals the rewards and
 * finally brings in the buttons. Open has to come before Subscribe, or the rewards would be
 * counted from level 1.
 */
#pragma once

#include "menu/results/LevelRewards.h"
#include "menu/results/NavigationButtons.h"
#include "menu/results/RankSign.h"
#include "platform/ui/Canvas.h"
#include "shell/audio/Sounds.h"
#include "shell/language/TranslatorExtensions.h"
#include "shell/resources/IconsDatabaseExtensions.h"

namespace menu {

// The members are initialised in the order of their declaration, and many of them are built inside
// one declared above. A parent such as sequence or rankPanel must therefore stay before its
// children.
class NewRankWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    // Each of the two buttons gets this time in turn, so both together need about 0.6 seconds.
    float buttonScaleTime = 0.3f; // seconds

    WindowBackground background{window};
    /// The area for the animated content. It has the height of the smallest possible screen, and is centred on taller
    /// ones.
    SequencePlayer& sequence =
        AddRectangle(window, "Story", {{0, 0.5f}, {1, 0.5f}, {0.5f, 0.5f}, {}, {0, platform::Canvas::ReferenceSize.y}})
            .Object()
            .Add<SequencePlayer>();
    LocalPlayerFigureView figure{sequence};
    /// The insignia, name and rewards of the new rank.
    Rectangle& rankPanel =
        AddRectangle(sequence, "News", Placement::Middle({Width, platform::Canvas::ReferenceSize.y}, {190, 0}));
    RankSignView& sign =
        AddRectangle(rankPanel, "Sign", Placement::At({0.5f, 1}, {190, 190}, {0, -22})).Object().Add<RankSignView>();
    Text& title = AddText(rankPanel, Placement::Top(34, 0, 216), "Windows/NewRank",
                          {.font = &platform::Font::Bold(),
                           .size = Style::Heading - 4,
                           .align = platform::Align::Middle,
                           .shrinks = true},
                          Style::Accent);
    Text& rank = AddText(rankPanel, Placement::Top(72, 0, 246), "",
                         {.font = &platform::Font::Bold(),
                          .size = Style::Display - 22,
                          .align = platform::Align::Middle,
                          .shrinks = true});
    Text& level = AddText(rankPanel, Placement::Top(28, 0, 320), "",
                          {.size = Style::Body + 1, .align = platform::Align::Middle, .shrinks = true}, Style::Accent);
    platform::Image& progress = AddBar(rankPanel, Placement::At({0.5f, 1}, {330, 12}, {0, -354}), Style::Accent, 0);
    LevelRewardsView rewards{rankPanel, 384, {164, 220}, Width};
    CoreNavigationButtonsView navigation{window};

private:
    static constexpr float Width = 852;
};

/// Celebrates a new rank, and shows the rewards for all levels gained in the match. It replaces the rank window, so
/// that the player doesn't have to go through an additional window.
class NewRankWindowPresenter final
    : public core::Extends<shell::AWindowPresenter<NewRankWindowView>, shell::IOpen<int32_t>> {
public:
    NewRankWindowPresenter(shell::CanvasProvider& canvas, const meta::IPlayerLevelController& level,
                           const LevelRewardsBuilder& rewards, INavigationButtonsPresenter& navigation,
                           const shell::IIconsDatabase& icons, shell::IUiSoundController& sounds, const Podium& podium,
                           MatchLocation& location)
        : Extends(canvas),
          _level(level),
          _rewards(rewards),
          _navigation(navigation),
          _icons(icons),
          _sounds(sounds),
          _podium(podium),
          _location(location) {}

    void Open(const int32_t& lastPlayerLevel) override { _lastPlayerLevel = lastPlayerLevel; }

    void Subscribe() override {
        _navigation.Subscribe(view.navigation, "new_rank", subscribed);
        // The buttons come back only in the last step of ShowNewRank, after the rewards.
        view.navigation.Hide();
        view.background.ShowImage(_location.Picture());
        // A new rank is a success, whatever the result of the match.
        view.figure.Show(_podium, match::ERoundResult::Win);
        const meta::ERankName rank = _level.Model().RankName;
        view.sign.Show(rank, shell::IconsDatabaseExtensions::GetRankIcon(_icons, rank));
        view.rank.Set(shell::TranslatorExtensions::GetRankName(rank));
        view.level.Set({"Common.Level", {{"level", _level.Level()}}});
        view.progress.fill.amount = _level.PartOfLevel();
        // Started last, when the texts, the insignia and the progress bar already show the new
        // rank.
        view.sequence.Start(ShowNewRank());
    }

private:
    core::Routine ShowNewRank() {
        using enum shell::EUiAudioClipKind;
        _sounds.Play(NewRank);
        view.sign.PlayArrival();
        // The range starts one level above the old one, because the rewards for that level aren't
        // new. Going from level 4 to level 6 builds the rewards of levels 5 and 6.
        const std::vector<RewardContent> won = _rewards.Build(_lastPlayerLevel + 1, _level.Level());
        const std::function<void(const RewardContent&)> onNext = [this](const RewardContent& content) {
            // The reward is recognised by the text of its kind. This text must match the one that
            // the rewards are built with, or a key would get the ordinary sound.
            _sounds.Play(content.kind == LocalisedText("Reward.LootBoxKey") ? LinksRewards : OtherRewards);
        };
        // Equals the 0.9 seconds for which the insignia turns in RankSignView::Arrive, so the
        // rewards begin when it comes to rest. The two values should change together.
        constexpr float SignSeconds = 0.9f;
        // Empties the reward area, so that nothing is visible there while the insignia turns.
        view.rewards.SetRewards({});
        co_await core::Seconds(SignSeconds);
        // Both arguments are locals of this coroutine, so they stay alive until the animation has
        // finished.
        co_await view.rewards.AnimateRewards(won, onNext);
        co_await view.navigation.Animate(view.buttonScaleTime);
    }

    const meta::IPlayerLevelController& _level;
    const LevelRewardsBuilder& _rewards;
    INavigationButtonsPresenter& _navigation;
    const shell::IIconsDatabase& _icons;
    shell::IUiSoundController& _sounds;
    const Podium& _podium;
    MatchLocation& _location;
    int32_t _lastPlayerLevel = 0;
};

} // namespace menu
