#pragma once

#include "menu/FullWindow.h"
#include "menu/results/LevelRewards.h"
#include "menu/results/ResultPieces.h"

namespace menu {

class PlayerProfileWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    PlaceGround ground{window};
    LevelInfoView info{window, TopPanelNeonView::Height + 48};
    Text& heading = AddText(
        window, Placement::Top(44, 40, TopPanelNeonView::Height + 210), "",
        {.font = &platform::Font::Bold(), .size = Style::Heading, .align = platform::Align::Middle, .shrinks = true});
    LevelRewardsView rewards{window, TopPanelNeonView::Height + 270, {220, 275}};
};

/// Who one has become, and what the next level gives.
class PlayerProfilePresenter final : public core::Extends<ANeonWindowPresenter<PlayerProfileWindowView>> {
public:
    PlayerProfilePresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                           meta::IPlayerLevelController& level, const LevelRewardsBuilder& rewards,
                           const shell::IIconsDatabase& icons)
        : Extends(canvas, top, tools,
                  {.name = "player_profile",
                   .top = ETopPanelState::BackButton | ETopPanelState::TitleWindow,
                   .title = "Windows/Profile"}),
          _level(level),
          _rewards(rewards),
          _icons(icons) {}

    void Subscribe() override {
        Extends::Subscribe();
        _level.OnExpAdded.Subscribe(subscribed, [this] { RefreshView(); });
        RefreshView();
    }

private:
    void RefreshView() {
        const int32_t next = _level.Level() + 1;
        const bool isThere = next <= meta::IPlayerLevelController::LevelLimit;
        view.info.Init(_level, _icons);
        view.heading.Set(isThere ? "Windows/Profile.Next" : "Windows/Profile.Highest");
        view.rewards.SetRewards(isThere ? _rewards.Build(next, next) : std::vector<RewardFace>());
    }

    meta::IPlayerLevelController& _level;
    const LevelRewardsBuilder& _rewards;
    const shell::IIconsDatabase& _icons;
};

} // namespace menu
