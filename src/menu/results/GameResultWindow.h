#pragma once

#include "menu/quests/QuestCells.h"
#include "menu/results/ExperienceBar.h"
#include "menu/results/LevelRewards.h"
#include "menu/results/LevelUpView.h"
#include "menu/results/LocalPlayerStats.h"
#include "menu/results/ResultWidgets.h"
#include "menu/results/StatisticsWindow.h"
#include "menu/rewards/RewardInfo.h"
#include "meta/weapons/PlayerWeapons.h"
#include "platform/ui/Canvas.h"
#include "reports/Analytics.h"
#include "shell/audio/Sounds.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

namespace menu {

/// A source of EXP.
struct ExpLine {
    LocalisedText source;
    int32_t experience = 0;
};

/// Returns the sources of EXP, the largest first, and then the premium bonus. If there are more than `maxLines` lines,
/// the smallest sources are combined into one.
std::vector<ExpLine> GetExpLines(const meta::GameResultModel& result, size_t maxLines);
/// Returns all keys found and won in a match, with one entry for each kind.
std::vector<meta::BattleReward> GetKeys(const meta::GameResultModel& result);

/// A stat that counts up to its value.
class CountUpView final {
public:
    struct ResultStat {
        std::string_view icon;
        const char* name = "";
        int32_t value = 0;
        const char* unit = ""; // key of a string that includes the number; empty for the number alone
    };

    CountUpView(Rectangle& area);

    void Show(const ResultStat& stat);
    void Hide() { _area.Object().SetActive(false); }
    /// Sets the left edge, relative to the centre of the screen, and the width, both in UI units.
    void SetPosition(float from, float width);
    /// Shows a fraction of the value, from 0 to 1.
    void Count(float part);

private:
    Rectangle& _area;
    ResultStat _stat;
    platform::Image& _icon;
    Text& _value;
    Text& _name;
};

class GameResultWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    /// Durations in seconds.
    struct AnimationSettings {
        float StartDelay = 0.3f;
        float StatsTime = 0.6f;
        float CoresAnimationTime = 0.5f;
        float KeyAnimationTime = 0.5f;
        float LineMoveTime = 0.3f;
        float ExpBarStepAnimationTime = 0.4f;
        float LevelUpAnimationTime = 0.5f;
        core::Ease ExpBarEase = core::Ease::InSine;
        float ButtonsDelay = 0.4f;
        float ButtonsAnimationTime = 0.25f;
    } times;

    static constexpr size_t MaxLinesWithQuest = 6;

    WindowBackground background{window};
    /// Covers the whole window behind the buttons. Pressing it speeds up the animation.
    Button& speedUp = AddTouchArea(window, Placement::Fill());
    /// The area for the animated content. It has the height of the smallest possible screen, and is centred on taller
    /// ones.
    SequencePlayer& sequence =
        AddRectangle(window, "Story", {{0, 0.5f}, {1, 0.5f}, {0.5f, 0.5f}, {}, {0, platform::Canvas::ReferenceSize.y}})
            .Object()
            .Add<SequencePlayer>();

    /// The local player's soldier. Everything else is next to it, in two columns.
    LocalPlayerFigureView figure{sequence};

    Rectangle& header = AddRectangle(sequence, "Header", {});
    Text& result = AddText(header, Placement::Left(460), "",
                           {.font = &platform::Font::Bold(), .size = Style::Display - 18, .shrinks = true});
    Text& ownResult = AddText(header, Placement::Right(Column - Style::Gap, 8), "",
                              {.size = Style::Body + 2, .align = platform::Align::End, .shrinks = true});
    /// The player's stats in this match. Stats with a value of 0 are left out.
    std::array<CountUpView, 4> stats{AddStat(), AddStat(), AddStat(), AddStat()};

    Rectangle& earnings =
        AddHudBackground(sequence, "Money", PlacementOf(0, SecondRow, {Column - Style::Gap, HalfHeight}));
    Text& earningsHeading = AddHeading(earnings, "Windows/Results.Earned");
    Stack& earningsRow = AddStack(earnings, Placement::Middle({0, 100}, {0, -14}), Direction::Right, 22);
    Stack& coresRow = AddStack(earningsRow, {}, Direction::Right, 12);
    platform::Image& coresPicture = AddImage(coresRow, Placement::Middle({132, 76}), platform::Sprite::Plain());
    Text& cores = AddLabel(coresRow, "", TextOf(Style::Display - 28));
    Stack& keys = AddStack(earningsRow, {}, Direction::Right, 10);

    Rectangle& nextRewards = AddHudBackground(
        sequence, "Gifts", PlacementOf(0, SecondRow + HalfHeight + Style::Gap, {Column - Style::Gap, HalfHeight}));
    Text& nextRewardsHeading = AddHeading(nextRewards, "");
    Text& moreRewards =
        AddText(nextRewards, Placement::At({1, 1}, {110, HeadHeight}, {-14, -8}), "",
                {.size = Style::Small, .align = platform::Align::End, .shrinks = true}, Style::FaintTextColor);
    Stack& nextRewardsRow = AddStack(nextRewards, Placement::Middle({0, 100}, {0, -16}), Direction::Right, 8);

    /// The sources of EXP.
    Rectangle& expPanel = AddHudBackground(sequence, "Experience", {});
    Text& expHeading = AddHeading(expPanel, "Windows/Results.Gained");
    Text& experience = AddText(
        expPanel, Placement::At({1, 1}, {250, HeadHeight}, {-14, -8}), "",
        {.font = &platform::Font::Bold(), .size = Style::Heading - 2, .align = platform::Align::End}, Style::Accent);
    Stack& lines = AddLines(expPanel);
    /// The player's quests, with the progress from this match.
    Rectangle& questBackground = AddHudBackground(sequence, "Quests", {});
    Stack& questList = AddStack(questBackground, Placement::Fill(ListMargin), Direction::Down, ListGap);
    std::array<QuestCellView, 2> quests{QuestCellView(questList, QuestCellView::Kind::Compact),
                                        QuestCellView(questList, QuestCellView::Kind::Compact)};

    Rectangle& level = AddHudBackground(sequence, "Level", PlacementOf(0, 546, {Width, 78}));
    platform::Image& rankIcon =
        AddImage(level, Placement::At({0, 0.5f}, {92, 92}, {6, 3}), platform::Sprite::Plain(), platform::Color{});
    Text& rankName = AddText(level, Placement::At({0, 1}, {380, 34}, {112, -6}), "",
                             {.font = &platform::Font::Bold(), .size = Style::Heading - 4, .shrinks = true});
    Text& missingExp =
        AddText(level, Placement::At({1, 1}, {330, 34}, {-20, -6}), "",
                {.size = Style::Small + 1, .align = platform::Align::End, .shrinks = true}, Style::FaintTextColor);
    Text& levelNumber = AddText(level, Placement::At({0, 0}, {40, 30}, {112, 6}), "",
                                {.font = &platform::Font::Bold(), .size = Style::Body + 2});
    platform::Image& bar = AddBar(level, {{0, 0}, {1, 0}, {0.5f, 0}, {46, 12}, {-220, 18}}, Style::Accent, 0);
    Text& nextLevel =
        AddText(level, Placement::At({1, 0}, {40, 30}, {-16, 6}), "",
                {.font = &platform::Font::Bold(), .size = Style::Body + 2, .align = platform::Align::End});

    Button& pause = AddPauseButton(window);
    Button& next = AddNextButton(window);
    LevelUpView& levelUp = AddRectangle(window, "Level up", Placement::Fill()).Object().Add<LevelUpView>();

    /// Resets the window to the start of its animation.
    void Begin(const meta::GameResultModel& ending, const platform::Color& barColor, bool hasKeys, size_t linesCount);
    void ShowLevel(int32_t level, const platform::Sprite& rank, const LocalisedText& name);
    /// Shows the rewards for the next level, as many as fit, and the number of the others.
    void ShowNextRewards(const LocalisedText& heading, std::span<const RewardContent> contents);
    /// Shows the quests that fit below the EXP lines. If no quests are shown and there are only a few EXP lines, the
    /// rewards for the next level are as wide as both columns.
    void ShowQuests(std::span<const QuestContent> contents);
    /// Shows as many stats as fit, with equal widths. If there are none, the header moves into their space.
    void ShowStats(std::span<const CountUpView::ResultStat> done);
    core::Routine CountStats();
    core::Routine AnimateCores(int32_t amount);
    core::Routine AddLine(ExpLine line);
    core::Routine FillBar(float from, float to);
    core::Routine End(int32_t totalExperience);

private:
    static constexpr float Left = -236; // UI units from the centre of the screen to the left edge of the columns
    static constexpr float Width = 852;
    static constexpr float Column = (Width + Style::Gap) / 2; // including the gap next to it
    static constexpr float HeaderTop = 22;                    // from the top of `sequence`
    static constexpr float HeaderHeight = 76;
    static constexpr float SecondRow = 222; // from the top of `sequence`
    static constexpr float HalfHeight = 150;
    static constexpr float HeadHeight = 32;
    static constexpr float ListMargin = 10;
    static constexpr float ListGap = 8;

    /// Returns a placement in `sequence`. `x` is the distance from the left edge of the columns, and `y` from the top.
    static Placement PlacementOf(float x, float y, platform::Vector2 size) {
        return {{0.5f, 1}, {0.5f, 1}, {0, 1}, {Left + x, -y}, size};
    }
    static Rectangle& AddHudBackground(platform::Parent parent, std::string_view name, const Placement& placement);
    static Text& AddHeading(Rectangle& background, const LocalisedText& text);
    static Stack& AddLines(Rectangle& expPanel);
    Rectangle& AddStat() const { return AddHudBackground(sequence, "Deed", PlacementOf(0, 110, {0, 100})); }

    float _lineHeight = 0;
    size_t _linesCount = 0;
};

/// Shows what the player has earned in a match: Cores, keys, EXP and new levels.
class GameResultWindowPresenter final
    : public core::Extends<shell::AWindowPresenter<GameResultWindowView>, shell::IMatchEarnings> {
public:
    GameResultWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows,
                              const meta::IPlayerLevelController& level, const meta::ILevelModelDatabase& levels,
                              const LevelRewardsBuilder& rewards, const shell::IIconsDatabase& icons,
                              const RewardInfoHelper& info, shell::IUiSoundController& uiSounds,
                              shell::ISoundController& sounds, reports::IAnalytics& analytics,
                              const LocalPlayerStats& stats, const Podium& podium, MatchLocation& location,
                              const PlayerTable& players, const meta::IPlayerWeaponsController& weapons);

    void Open(const meta::GameResultModel& result) override;
    void Subscribe() override;

private:
    core::Routine ShowResults();
    core::Routine ShowExperience();
    std::vector<CountUpView::ResultStat> GetStats() const;
    void ShowLevel(int32_t level);
    void Continue();

    shell::WindowsController& _windows;
    const meta::IPlayerLevelController& _level;
    const meta::ILevelModelDatabase& _levels;
    const LevelRewardsBuilder& _rewards;
    const shell::IIconsDatabase& _icons;
    const RewardInfoHelper& _info;
    shell::IUiSoundController& _uiSounds;
    shell::ISoundController& _sounds;
    reports::IAnalytics& _analytics;
    const LocalPlayerStats& _stats;
    const Podium& _podium;
    MatchLocation& _location;
    const PlayerTable& _players;
    const meta::IPlayerWeaponsController& _weapons;
    meta::GameResultModel _result;
    std::vector<ExpLine> _lines;
};

} // namespace menu
