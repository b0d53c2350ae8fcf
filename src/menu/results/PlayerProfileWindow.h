/*
 * Shows the player's rank, their progress and the rewards for the next level beside the soldier in
 * the showroom. Subscribe runs the base setup, fills the view once and fills it again whenever
 * experience is added. RefreshView keeps nothing between calls but reads everything from the level
 * controller, so it can be repeated while the window is open.
 */
#pragma once

#include "menu/FullWindow.h"
#include "menu/Showroom.h"
#include "menu/results/LevelRewards.h"
#include "menu/results/RankSign.h"
#include "menu/results/ResultWidgets.h"
#include "shell/language/TranslatorExtensions.h"
#include "shell/resources/IconsDatabaseExtensions.h"

namespace menu {

// The members are initialised in the order of their declaration, and all the others are placed
// inside rankPanel, so it must stay first.
class PlayerProfileWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    /// The player's rank, level and next rewards. The soldier in the showroom is visible to the left of them.
    Rectangle& rankPanel = AddRankPanel(window);
    RankSignView& sign =
        AddRectangle(rankPanel, "Sign", Placement::At({0.5f, 1}, {170, 170}, {-190, -22})).Object().Add<RankSignView>();
    Text& rank = AddText(rankPanel, PlacementOf(44, 62), "",
                         {.font = &platform::Font::Bold(), .size = Style::Title + 6, .shrinks = true});
    Text& level =
        AddText(rankPanel, PlacementOf(106, 28), "", {.size = Style::Body + 1, .shrinks = true}, Style::Accent);
    platform::Image& progress = AddBar(rankPanel, PlacementOf(142, 16), Style::Accent, 0);
    Text& missingExp =
        AddText(rankPanel, PlacementOf(164, 26), "", {.size = Style::Small, .shrinks = true}, Style::FaintTextColor);
    Text& heading = AddText(rankPanel, Placement::Top(40, 24, 216), "",
                            {.font = &platform::Font::Bold(),
                             .size = Style::Heading - 4,
                             .align = platform::Align::Middle,
                             .shrinks = true});
    LevelRewardsView rewards{rankPanel, 268, {200, 262}, Width - 48};

private:
    static constexpr float Width = 700;

    // Static, because it runs in the initialiser of rankPanel, when the rest of the view doesn't
    // exist yet.
    static Rectangle& AddRankPanel(Rectangle& window) {
        Rectangle& rankPanel =
            AddRectangle(window, "News", Placement::At({0.5f, 1}, {Width, 560}, {250, -TopPanelNeonView::Below}));
        rankPanel.Object().Add<platform::Plate>(Style::Faded(Style::Panel, 0.9f), Style::Edge, Style::ShadowReach);
        return rankPanel;
    }
    /// Returns the placement of an element next to the insignia, `below` UI units from the top.
    static Placement PlacementOf(float below, float height) {
        // The element is anchored to both sides of the panel. It starts 270 units from the left
        // and is 300 narrower than the panel, so it spans 270 to 670 of 700. The insignia ends at
        // 350 - 190 + 85 = 245, which leaves a gap of 25. Rows must not overlap: the rank starts
        // at 44 and is 62 high, so it ends at 106, where the level begins.
        return {{0, 1}, {1, 1}, {0, 1}, {270, -below}, {-300, height}};
    }
};

/// The player's rank and level, and the rewards for the next level.
class PlayerProfilePresenter final : public core::Extends<ANeonWindowPresenter<PlayerProfileWindowView>> {
public:
    PlayerProfilePresenter(shell::CanvasProvider& canvas, TopPanelNeonPresenter& top, ITools& tools,
                           meta::IPlayerLevelController& level, const LevelRewardsBuilder& rewards,
                           const shell::IIconsDatabase& icons, IPlayerSkinBoxProvider& soldier)
        : Extends(canvas, top, tools,
                  {.name = "player_profile",
                   .top = ETopPanelState::BackButton | ETopPanelState::TitleWindow,
                   .title = "Windows/Profile"}),
          _level(level),
          _rewards(rewards),
          _icons(icons),
          _soldier(soldier) {}

    void Subscribe() override {
        // This override replaces the base method, so the setup that all such windows share has to
        // be called explicitly.
        Extends::Subscribe();
        // New experience can also raise the level and the rank, so everything is refreshed and not
        // just the bar.
        _level.OnExpAdded.Subscribe(subscribed, [this] { RefreshView(); });
        // The event only announces later changes, so the first values are set here.
        RefreshView();
        constexpr float Aside = -370; // UI units; centres the soldier in the space next to the panel
        _soldier.SetCurrentSkinAndWeapon();
        _soldier.SetCloseUpMode(Aside);
        // Played here and not in RefreshView, so that added experience doesn't repeat the arrival.
        view.sign.PlayArrival();
    }

private:
    void RefreshView() {
        // At the level limit, the next level lies beyond it. The missing experience and the
        // rewards are then emptied, and the heading changes.
        const int32_t next = _level.Level() + 1;
        const bool hasNextLevel = next <= meta::IPlayerLevelController::LevelLimit;
        const meta::ERankName rank = _level.Model().RankName;
        view.sign.Show(rank, shell::IconsDatabaseExtensions::GetRankIcon(_icons, rank));
        view.rank.Set(shell::TranslatorExtensions::GetRankName(rank));
        view.level.Set({"Common.Level", {{"level", _level.Level()}}});
        view.progress.fill.amount = _level.PartOfLevel();
        // The difference is what the player still needs: with 500 in the level's model and 320
        // gained, the text shows 180. At the limit, an empty text replaces any earlier number.
        view.missingExp.Set(
            hasNextLevel ? LocalisedText("Windows/Results.Missing", {{"experience", _level.Model().Exp - _level.Exp()}})
                         : LocalisedText());
        view.heading.Set(hasNextLevel ? "Windows/Profile.Next" : "Windows/Profile.Highest");
        // Both ends of the range are included, so this builds the rewards of exactly one level.
        view.rewards.SetRewards(hasNextLevel ? _rewards.Build(next, next) : std::vector<RewardContent>());
    }

    meta::IPlayerLevelController& _level;
    const LevelRewardsBuilder& _rewards;
    const shell::IIconsDatabase& _icons;
    IPlayerSkinBoxProvider& _soldier;
};

} // namespace menu
