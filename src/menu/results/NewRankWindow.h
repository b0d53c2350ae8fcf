#pragma once

#include "menu/results/LevelRewards.h"
#include "menu/results/NavigationButtons.h"
#include "shell/audio/Sounds.h"

namespace menu {

class NewRankWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    float buttonScaleTime = 0.3f; // seconds

    PlaceGround ground{window};
    Storyteller& story = AddRectangle(window, "Story", Placement::Fill()).Object().Add<Storyteller>();
    Text& title = AddText(
        window, Placement::Top(56, 40, 24), "Windows/NewRank",
        {.font = &platform::Font::Bold(), .size = Style::Title, .align = platform::Align::Middle, .shrinks = true},
        Style::Accent);
    LevelInfoView info{window, 96};
    LevelRewardsView rewards{window, 264};
    CoreNavigationButtonsView navigation{window};
};

/// Celebrates a new rank, with what all levels above that one have brought. It takes the place of the way of ranks, so
/// that no match is followed by more windows than others.
class NewRankWindowPresenter final
    : public core::Extends<shell::AWindowPresenter<NewRankWindowView>, shell::IOpen<int32_t>> {
public:
    NewRankWindowPresenter(shell::CanvasProvider& canvas, const meta::IPlayerLevelController& level,
                           const LevelRewardsBuilder& rewards, INavigationButtonsPresenter& navigation,
                           const shell::IIconsDatabase& icons, shell::IUiSoundController& sounds)
        : Extends(canvas), _level(level), _rewards(rewards), _navigation(navigation), _icons(icons), _sounds(sounds) {}

    void Open(const int32_t& lastPlayerLevel) override { _lastPlayerLevel = lastPlayerLevel; }

    void Subscribe() override {
        _navigation.Subscribe(view.navigation, "new_rank", subscribed);
        view.navigation.Hide();
        view.info.Init(_level, _icons);
        view.story.Tell(Tell());
    }

private:
    core::Routine Tell() {
        using enum shell::EUiAudioClipKind;
        _sounds.Play(NewRank);
        const std::vector<RewardFace> won = _rewards.Build(_lastPlayerLevel + 1, _level.Level());
        const std::function<void(const RewardFace&)> onNext = [this](const RewardFace& face) {
            _sounds.Play(face.kind == Words("Reward.LootBoxKey") ? LinksRewards : OtherRewards);
        };
        co_await view.rewards.AnimateRewards(won, onNext);
        co_await view.navigation.Animate(view.buttonScaleTime);
    }

    const meta::IPlayerLevelController& _level;
    const LevelRewardsBuilder& _rewards;
    INavigationButtonsPresenter& _navigation;
    const shell::IIconsDatabase& _icons;
    shell::IUiSoundController& _sounds;
    int32_t _lastPlayerLevel = 0;
};

} // namespace menu
