#pragma once

#include "menu/TopPanel.h"
#include "menu/results/NavigationButtons.h"
#include "menu/rewards/RewardCards.h"
#include "meta/weapons/PlayerWeapons.h"
#include "shell/audio/Sounds.h"

namespace menu {

/// The player's progress in a match.
struct RankLevelUpData {
    int32_t CurrentLevel = 1; // before the match
    int32_t NextLevel = 1;    // after the match
    float ExpPercent = 0;     // progress within the new level, from 0 to 1
};

/// The content of a level's card in the rank window.
struct RankRewardData {
    RewardContent reward;
    int32_t level = 0;
    meta::ERankName rank = meta::ERankName::Novice;
    bool isFirstInRank = false;
    LocalisedText forSale;   // a weapon that goes on sale at this level, if the player doesn't own it yet
    LocalisedText rankTitle; // the rank's name; only set for the third level of each rank
    platform::Sprite rankIcon;
};

/// The card of a level: its reward, and the progress towards the next level.
class RankRewardCardView final : public platform::Component {
public:
    static constexpr platform::Vector2 Size{LootBoxItemView::Size.x, 462};
    static constexpr float Gap = 18;

    void Initialize(const RankRewardData& data, bool isInCurrentRank);
    void MarkReceived();
    void MarkCurrent();
    /// Sets the progress towards the next card, from 0 to 1.
    void SetLevelProgress(float part, const platform::Color& color);
    void Celebrate() { _reward.Celebrate(); }

private:
    RewardContent _content;
    platform::Image& _edge =
        AddImage(*this, {{0, 0}, {0, 1}, {0.5f, 0.5f}, {-Gap / 2, 0}, {2, 0}}, platform::Sprite::Plain(), Style::Track);
    platform::Image& _progress =
        AddBar(*this, {{0.5f, 0}, {0.5f, 0}, {0, 0.5f}, {0, 30}, {Size.x + Gap, 12}}, Style::Accent);
    platform::Image& _badge = AddImage(*this, Placement::At({0.5f, 0}, {48, 48}, {0, 6}), platform::Sprite::Round(24));
    Text& _level = AddText(_badge, Placement::Fill(), "",
                           {.font = &platform::Font::Bold(), .size = Style::Body, .align = platform::Align::Middle});
    platform::Image& _line = AddImage(*this, {{0, 1}, {1, 1}, {0.5f, 1}, {0, -54}, {Gap, 3}}, platform::Sprite::Plain(),
                                      Style::Accent); // a line above the rewards of all levels in the current rank
    LootBoxItemView& _reward = AddRewardCard(*this, Placement::Top(LootBoxItemView::Size.y, 0, 66));
    Text& _forSale =
        AddText(*this, Placement::Top(26, 0, 66 + LootBoxItemView::Size.y + 4), "",
                {.size = Style::Small, .align = platform::Align::Middle, .shrinks = true}, Style::FaintTextColor);
    platform::Image& _rankIcon = AddImage(*this, {{0.5f, 1}, {0.5f, 1}, {1, 1}, {-4, -6}, {36, 36}},
                                          platform::Sprite::Symbol("rank"), Style::Accent);
    Text& _title = AddText(*this, {{0.5f, 1}, {0.5f, 1}, {0, 1}, {8, -4}, {300, 40}}, "", TextOf(Style::Heading));
};

/// Creates the cards of all levels.
class RankRewardShelfBuilder final {
public:
    RankRewardShelfBuilder(const meta::ILevelModelDatabase& levels, const RewardItemViewBuilder& cards,
                           const shell::IIconsDatabase& icons, const meta::IPlayerWeaponsController& weapons)
        : _levels(levels), _cards(cards), _icons(icons), _weapons(weapons) {}

    std::vector<RankRewardData> BuildRankRewards() const;

private:
    RewardContent GetReward(const meta::LevelModel& level) const;

    const meta::ILevelModelDatabase& _levels;
    const RewardItemViewBuilder& _cards;
    const shell::IIconsDatabase& _icons;
    const meta::IPlayerWeaponsController& _weapons;
};

class RankWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    /// Durations in seconds.
    struct AnimationSettings {
        float Fill = 0.17f;
        float AfterReceived = 0.25f;
        float AfterCurrent = 0.25f;
        float Buttons = 0.3f;
    } times;

    WindowBackground background{window};
    SequencePlayer& sequence = AddRectangle(window, "Story", Placement::Fill()).Object().Add<SequencePlayer>();
    Button& speedUp = AddTouchArea(window, Placement::Top(100, 200));
    Text& title = AddText(window, Placement::Top(60, 0, 24), "Windows/Menu2d.RankProgress.Title",
                          TextOf(Style::Title, platform::Align::Middle));
    platform::Carousel& track =
        AddCarousel(window, {{0, 0.5f}, {1, 0.5f}, {0.5f, 0.5f}, {0, 8}, {0, RankRewardCardView::Size.y + 16}},
                    RankRewardCardView::Gap);
    CoreNavigationButtonsView navigation{window};

    /// In level order, starting with the first level.
    std::vector<RankRewardCardView*> cards;

    void ShowLevels(std::span<const RankRewardData> levels, int32_t current, meta::ERankName rank);
    void SetProgress(float levelsDone);
    core::Routine FillTo(float levelsDone);

    platform::Color color = Style::Accent; // of the completed part of the progress bar

private:
    float _levelsDone = 0;
};

/// The window with all levels in a row, their rewards and the player's progress. After a match, it animates the new
/// progress and then shows the buttons for leaving.
class RankWindowPresenter final
    : public core::Extends<shell::AWindowPresenter<RankWindowView>, shell::IOpen<RankLevelUpData>> {
public:
    RankWindowPresenter(shell::CanvasProvider& canvas, const meta::IPlayerLevelController& level,
                        const RankRewardShelfBuilder& shelf, INavigationButtonsPresenter& navigation,
                        const meta::IPremiumAccountController& premium, shell::IUiSoundController& sounds,
                        const shell::MapImages& pictures, TopPanelNeonPresenter* top)
        : Extends(canvas),
          _level(level),
          _shelf(shelf),
          _navigation(navigation),
          _premium(premium),
          _sounds(sounds),
          _top(top) {
        ShowHarbour(view.background, pictures);
        view.track.staysFull = true;
        view.sequence.SpeedUpOnPress(view.speedUp);
    }

    void Open(const RankLevelUpData& data) override { _data = data; }
    void Subscribe() override;
    void Unsubscribe() override;

private:
    void ShowLevels(int32_t current);
    core::Routine LevelUpAnimation(RankLevelUpData data);

    const meta::IPlayerLevelController& _level;
    const RankRewardShelfBuilder& _shelf;
    INavigationButtonsPresenter& _navigation;
    const meta::IPremiumAccountController& _premium;
    shell::IUiSoundController& _sounds;
    TopPanelNeonPresenter* _top;          // null in matches
    std::optional<RankLevelUpData> _data; // nullopt unless opened after a match
};

} // namespace menu
