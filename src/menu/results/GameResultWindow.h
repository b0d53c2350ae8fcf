#pragma once

#include "menu/results/ExperienceBar.h"
#include "menu/results/LevelRewards.h"
#include "menu/results/LevelUpView.h"
#include "menu/results/OwnDeeds.h"
#include "menu/results/Podium.h"
#include "menu/results/ResultPieces.h"
#include "menu/rewards/RewardInfo.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/pieces/Stage.h"
#include "reports/Analytics.h"
#include "shell/audio/Sounds.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

namespace menu {

/// One thing that has brought experience.
struct ExpLine {
    Words source;
    int32_t experience = 0;
};

/// What has brought most comes first.
std::vector<ExpLine> GetExpLines(const std::vector<meta::ResultExpModel>& sources);
/// All that a match has brought, found and won, each kind once.
std::vector<meta::BattleReward> GetKeys(const meta::GameResultModel& result);

class GameResultWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    static constexpr float PanelTop = 104;
    static constexpr float PanelHeight = 372;

    /// Seconds.
    struct AnimationSettings {
        float StartDelay = 0.3f;
        float CoresAnimationTime = 0.5f;
        float KeyAnimationTime = 0.5f;
        float LineMoveTime = 0.3f;
        float ExpBarStepAnimationTime = 0.4f;
        float LevelUpAnimationTime = 0.5f;
        core::Ease ExpBarEase = core::Ease::InSine;
        float ButtonsDelay = 0.4f;
        float ButtonsAnimationTime = 0.25f;
    } times;

    PlaceGround ground{window};
    /// All that lies behind the buttons: whoever presses there is in a hurry.
    Button& hurry = AddTouchArea(window, Placement::Fill());
    /// As high as the lowest screen, in the middle of higher ones.
    Storyteller& story =
        AddRectangle(window, "Story", {{0, 0.5f}, {1, 0.5f}, {0.5f, 0.5f}, {}, {0, platform::Canvas::ReferenceSize.y}})
            .Object()
            .Add<Storyteller>();
    Text& title = AddText(story, Placement::Top(60, 0, 30), "Windows/Results.Earned",
                          TextOf(Style::Title, platform::Align::Middle));

    static constexpr float MoneyHeight = 150;
    Rectangle& money = AddPanel(story, Placement::At({0.5f, 1}, {500, MoneyHeight}, {-320, -PanelTop}));
    Stack& moneyRow = AddStack(money, Placement::Middle({0, 100}), Direction::Right, 26);
    Stack& coresRow = AddStack(moneyRow, {}, Direction::Right, 14);
    platform::Image& coresPicture = AddImage(coresRow, Placement::Middle({132, 76}), platform::Sprite::Plain());
    Text& cores = AddLabel(coresRow, "", TextOf(Style::Display - 24));
    Stack& keys = AddStack(moneyRow, {}, Direction::Right, 10);

    /// What one has done for it.
    Rectangle& match = AddPanel(
        story, Placement::At({0.5f, 1}, {500, PanelHeight - MoneyHeight - 12}, {-320, -PanelTop - MoneyHeight - 12}));
    Text& kills = AddDeed(0, "Windows/Results.OwnKills", "skull");
    Text& series = AddDeed(1, "Windows/Results.OwnSeries", "fire");
    Text& damage = AddDeed(2, "Windows/Results.OwnDamage", "bolt");
    Text& distance = AddDeed(3, "Windows/Results.OwnDistance", "target");

    /// As high as there are lines; one's own figure stands beside them.
    Rectangle& deeds = AddPanel(story, Placement::At({0.5f, 1}, {340, PanelHeight}, {120, -PanelTop}));
    Stack& lines = AddStack(deeds, {{0, 1}, {1, 1}, {0, 1}, {20, -14}, {-40, 0}}, Direction::Down, 3);
    platform::Stage& figure = AddFigure(story);

    Rectangle& level = AddRectangle(story, "Level", {{0.5f, 0}, {0.5f, 0}, {0.5f, 0}, {0, 108}, {1040, 100}});
    platform::Image& rankIcon =
        AddImage(level, Placement::At({0, 1}, {44, 44}, {64, 0}), platform::Sprite::Symbol("boot"), Style::Accent);
    Text& rankName = AddText(level, Placement::At({0, 1}, {400, 44}, {120, 0}), "", TextOf(Style::Heading));
    Text& experience = AddText(level, Placement::At({1, 1}, {320, 44}, {-64, 0}), "",
                               TextOf(Style::Heading, platform::Align::End), Style::Accent);
    Text& levelNumber =
        AddText(level, Placement::At({0, 0}, {54, 40}), "", TextOf(Style::Heading, platform::Align::End));
    platform::Image& bar = AddBar(level, {{0, 0}, {1, 0}, {0.5f, 0}, {0, 8}, {-128, 24}}, Style::Accent, 0);
    Text& nextLevel = AddText(level, Placement::At({1, 0}, {54, 40}), "", TextOf(Style::Heading));

    Button& pause = AddPauseButton(window);
    Button& next = AddNextButton(window);
    LevelUpView& levelUp = AddRectangle(window, "Level up", Placement::Fill()).Object().Add<LevelUpView>();

    /// As it is before anything is told.
    void Begin(const platform::Color& barColor, bool hasKeys, size_t deedsCount);
    void ShowLevel(int32_t level, const platform::Sprite& rank, const Words& name);
    core::Routine AnimateCores(int32_t amount);
    void AddKey(int32_t amount, const ItemPicture& key);
    core::Routine AddLine(ExpLine line);
    core::Routine FillBar(float from, float to);
    core::Routine End(int32_t totalExperience);
    void ShowDeeds(const OwnDeeds::Summary& deeds);

    void ShowFigure(const std::function<void(platform::SceneObject&)>& build);

private:
    static platform::Stage& AddFigure(platform::Parent story);
    /// One of four, in rows of two.
    Text& AddDeed(int place, const char* name, std::string_view icon);
};

/// What a match has brought: money, keys, and experience that moves one on.
class GameResultWindowPresenter final
    : public core::Extends<shell::AWindowPresenter<GameResultWindowView>, shell::IOpen<meta::GameResultModel>> {
public:
    GameResultWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows,
                              const meta::IPlayerLevelController& level, const meta::ILevelModelDatabase& levels,
                              const LevelRewardsBuilder& rewards, const shell::IIconsDatabase& icons,
                              const RewardInfoHelper& info, shell::IUiSoundController& uiSounds,
                              shell::ISoundController& sounds, reports::IAnalytics& analytics, const OwnDeeds& deeds,
                              const Podium& podium, PlayedPlace& place);

    void Open(const meta::GameResultModel& result) override;
    void Subscribe() override;

private:
    core::Routine Tell();
    core::Routine TellExperience();
    void ShowLevel(int32_t level);
    void GoOn();

    shell::WindowsController& _windows;
    const meta::IPlayerLevelController& _level;
    const meta::ILevelModelDatabase& _levels;
    const LevelRewardsBuilder& _rewards;
    const shell::IIconsDatabase& _icons;
    const RewardInfoHelper& _info;
    shell::IUiSoundController& _uiSounds;
    shell::ISoundController& _sounds;
    reports::IAnalytics& _analytics;
    const OwnDeeds& _deeds;
    const Podium& _podium;
    PlayedPlace& _place;
    meta::GameResultModel _result;
};

} // namespace menu
