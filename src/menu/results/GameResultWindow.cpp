/*
 * Shows what the player achieved and earned in a match, as one sequence of coroutines. Open fills
 * the parts that don't move and starts ShowResults, which awaits the view's animations one after
 * another: stats, Cores and keys, EXP lines, the level bar and finally the button. The layout
 * depends on the order of calls in Open: Begin stores the number of lines, ShowQuests derives the
 * line height and the width for the next rewards from it, and only then can ShowLevel and AddLine
 * use them. Continue leads on to the windows about ranks.
 */
#include "menu/results/GameResultWindow.h"

#include "core/text/EnumName.h"
#include "menu/results/NewRankWindow.h"
#include "menu/results/RankSign.h"
#include "menu/results/RankWindow.h"
#include "platform/ui/widgets/PriceAndStats.h"
#include "shell/language/TranslatorExtensions.h"
#include "shell/resources/IconsDatabaseExtensions.h"

namespace menu {

using namespace platform;
using core::Ease;
using core::Tween;
using shell::EUiAudioClipKind;
namespace Icons = shell::IconsDatabaseExtensions;
namespace Texts = shell::TranslatorExtensions;

// Returns the largest sources first and merges those that don't fit into the last source line.
// With maxLines = 3, a bonus and sources of 50, 30, 20 and 10 EXP, the lines are 50, "all else"
// with 60, and the bonus. The limit must leave at least one line for sources besides the bonus,
// because merging needs a line to add to.
std::vector<ExpLine> GetExpLines(const meta::GameResultModel& result, size_t maxLines) {
    const bool hasBonus = result.BonusExp > 0;
    // Reserves a line for the bonus, as `true` counts as 1.
    maxLines -= hasBonus;
    std::vector<meta::ResultExpModel> ordered = result.ExpModels;
    // The stable sort keeps sources with equal EXP in their original order.
    std::ranges::stable_sort(ordered, std::ranges::greater(), &meta::ResultExpModel::TotalExp);
    std::vector<ExpLine> lines;
    for (const meta::ResultExpModel& source : ordered) {
        LocalisedText name = Texts::GetSourceExp(source.ExperienceModel.ExperienceType);
        if (source.Amount != 1) {
            name = {"Windows/Results.Times", {{"source", name}, {"amount", source.Amount}}};
        }
        if (lines.size() < maxLines) {
            lines.push_back({std::move(name), source.TotalExp()});
        } else {
            // Replaces the name as well, since the line now stands for several sources. Later ones
            // just increase the sum.
            lines.back() = {"Windows/Results.AllElse", lines.back().experience + source.TotalExp()};
        }
    }
    if (hasBonus) {
        lines.push_back({"Windows/Menu2d.GameStatisticResult.Vip", result.BonusExp});
    }
    return lines;
}

// Adds up rewards of the same currency from both lists, so 2 from the battle and 1 picked up
// become one entry of 3. Entries keep the order in which their currencies first appear.
std::vector<meta::BattleReward> GetKeys(const meta::GameResultModel& result) {
    std::vector<meta::BattleReward> sum;
    for (const auto* keys : {&result.BattleRewards, &result.PickedUp}) {
        for (const meta::BattleReward& key : *keys) {
            const auto known = std::ranges::find(sum, key.CurrencyType, &meta::BattleReward::CurrencyType);
            if (known != sum.end()) {
                known->Amount += key.Amount;
            } else {
                sum.push_back(key);
            }
        }
    }
    return sum;
}

CountUpView::CountUpView(Rectangle& area)
    : _area(area),
      _icon(AddImage(area, Placement::Left(38, 0, 14), Sprite::Plain(), Style::Accent)),
      _value(AddText(area, Placement::Inside(64, 8, 8, 40), "",
                     {.font = &Font::Bold(), .size = Style::Title - 4, .shrinks = true})),
      _name(AddText(area, Placement::Inside(64, 58, 8, 12), "", {.size = Style::Small, .shrinks = true},
                    Style::FaintTextColor)) {}

// Changes only the horizontal values, so the vertical placement given at construction remains.
void CountUpView::SetPosition(float from, float width) {
    _area.placement.position.x = from;
    _area.placement.size.x = width;
}

void CountUpView::Show(const ResultStat& stat) {
    _area.Object().SetActive(true);
    // Kept, because Count calculates each intermediate number from the final value.
    _stat = stat;
    _icon.sprite = Sprite::Symbol(stat.icon);
    _name.Set(stat.name);
    Count(0);
}

void CountUpView::Count(float part) {
    // `part` goes from 0 to 1. Rounding to the nearest integer makes the count end exactly on the
    // value for the numbers shown here: 40 at 0.25 is 10, and at 1 it is 40.
    const auto now = std::lrint(static_cast<float>(_stat.value) * part);
    _value.Set(*_stat.unit ? LocalisedText(_stat.unit, {{"metres", now}}) : Plain(Grouped(now)));
}

Rectangle& GameResultWindowView::AddHudBackground(Parent parent, std::string_view name, const Placement& placement) {
    Rectangle& background = AddRectangle(parent, name, placement);
    background.Object().Add<Plate>(Style::Faded(Style::Panel, 0.88f), Style::Edge, Style::ShadowReach);
    return background;
}

Text& GameResultWindowView::AddHeading(Rectangle& background, const LocalisedText& text) {
    return AddText(background, Placement::Top(HeadHeight, 14, 8), text,
                   {.font = &Font::Bold(), .size = Style::Small, .shrinks = true}, Style::FaintTextColor);
}

/// Adds the list of EXP lines, which slide in from the side and are clipped at the list's edge.
Stack& GameResultWindowView::AddLines(Rectangle& expPanel) {
    // The anchors stretch the list across the panel with a margin of 14 on both sides, starting
    // below the heading.
    const Placement placement{{0, 1}, {1, 1}, {0, 1}, {14, -HeadHeight - 14}, {-28, 0}};
    Stack& lines = AddStack(expPanel, placement, Direction::Down, 0);
    lines.Object().Get<Rectangle>().clips = true;
    return lines;
}

// Puts the window back into its starting state. Rows and tiles from an earlier result are hidden,
// not destroyed, so that NextTile and FindFree can use them again.
void GameResultWindowView::Begin(const meta::GameResultModel& ending, const Color& barColor, bool hasKeys,
                                 size_t linesCount) {
    // At least 1, because ShowQuests divides by it.
    _linesCount = std::max<size_t>(linesCount, 1);
    ShowResult(result, ending);
    // End switches this off, so it has to be switched on again for each result.
    speedUp.isInteractable = true;
    keys.Object().SetActive(hasKeys);
    coresRow.Object().SetActive(false);
    HideAll(keys);
    HideAll(lines);
    bar.tint = barColor;
    experience.Set("");
    missingExp.Set("");
    next.Object().SetActive(false);
}

void GameResultWindowView::ShowLevel(int32_t number, const Sprite& rank, const LocalisedText& name) {
    levelNumber.Set(Plain(number));
    // The highest level has no successor, so its label stays empty.
    nextLevel.Set(Plain(number < meta::IPlayerLevelController::LevelLimit ? std::to_string(number + 1) : ""));
    rankIcon.sprite = rank;
    rankName.Set(name);
}

void GameResultWindowView::ShowNextRewards(const LocalisedText& heading, std::span<const RewardContent> contents) {
    // ShowQuests sets this width, so it has to run before this method.
    const float room = nextRewards.placement.size.x - 28;
    const auto maxLines = static_cast<size_t>(room / RewardTile::Size.x);
    nextRewards.Object().SetActive(!contents.empty());
    nextRewardsHeading.Set(heading);
    HideAll(nextRewardsRow);
    const std::span shown = contents.first(std::min(contents.size(), maxLines));
    // With 5 rewards and room for 3 tiles, 3 are shown and the text counts 2 more.
    const size_t more = contents.size() - shown.size();
    moreRewards.Set(more > 0 ? LocalisedText("Windows/Results.More", {{"count", more}}) : LocalisedText());
    for (const RewardContent& content : shown) {
        const CardContent& card = content.card;
        RewardTile& tile = NextTile(nextRewardsRow);
        tile.Show({card.picture, card.ink, card.turn}, card.name, card.amount);
        // The tiles share the room equally, less the gap, up to their maximum width. The division
        // is safe from zero, because the loop runs only if something is shown.
        tile.Object().Get<Rectangle>().placement.size.x =
            std::min(RewardTile::MaxWidth, room / static_cast<float>(shown.size()) - nextRewardsRow.gap);
    }
}

// Divides the column between the EXP lines and the quests. The lines have priority: quests are
// dropped from the end until the lines fit at their minimum height, and then the lines get the
// space that is left.
void GameResultWindowView::ShowQuests(std::span<const QuestContent> contents) {
    constexpr float Room = 2 * HalfHeight + Style::Gap;
    constexpr float LineHeight = 34;
    constexpr float CellHeight = 82;
    constexpr float Around = HeadHeight + 24; // height of the heading and margins around the lines
    const auto linesCount = static_cast<float>(_linesCount);
    // There is one gap fewer than there are cells, so one ListGap is taken off again. Two cells
    // need 2 * 82 + ListGap + 2 * ListMargin.
    const auto heightOf = [](size_t cells) {
        return cells == 0 ? 0 : static_cast<float>(cells) * (CellHeight + ListGap) - ListGap + 2 * ListMargin;
    };
    // If only one quest is shown and it is completed, the EXP lines may move closer together to make room for it.
    const bool isDone = !contents.empty() && contents.front().IsCompleted();
    // The minimum is 34 - 11 = 23 for a single completed quest and 34 - 2 = 32 otherwise.
    const auto minLineHeight = [&](size_t cells) { return cells == 1 && isDone ? LineHeight - 11 : LineHeight - 2; };
    size_t shown = std::min(contents.size(), quests.size());
    // The minimum line height is looked up again in each round, because it can fall when just one
    // quest remains.
    while (shown > 0 && Around + linesCount * minLineHeight(shown) + Style::Gap + heightOf(shown) > Room) {
        --shown;
    }
    for (size_t i = 0; i < quests.size(); ++i) {
        // Goes through all cells, so that those used for an earlier result are hidden.
        i < shown ? quests[i].Show(contents[i]) : quests[i].Hide();
    }
    // Without quests, a few lines fit into half of the column, which leaves the other half free
    // for a wider panel of next rewards.
    const bool isShort = shown == 0 && Around + linesCount * LineHeight <= HalfHeight;
    // If quests are shown, both panels and the gap between them add up to exactly Room.
    const float height = isShort ? HalfHeight : shown > 0 ? Room - Style::Gap - heightOf(shown) : Room;
    // Lines are at most 34 high and shrink if there are too many. AddLine uses the result, so it
    // has to be known before the first line appears.
    _lineHeight = std::min(LineHeight, (height - Around) / linesCount);
    constexpr float ColumnWidth = Column - Style::Gap;
    expPanel.placement = PlacementOf(Column, SecondRow, {ColumnWidth, height});
    questBackground.placement = PlacementOf(Column, SecondRow + height + Style::Gap, {ColumnWidth, heightOf(shown)});
    questBackground.Object().SetActive(shown > 0);
    nextRewards.placement.size.x = isShort ? Width : ColumnWidth;
}

void GameResultWindowView::ShowStats(std::span<const CountUpView::ResultStat> done) {
    const size_t shown = std::min(done.size(), stats.size());
    // The extra gap makes up for the one that the last cell doesn't need. If Width were 990 and
    // the gap 10, four cells would be 250 apart and 240 wide, and 4 * 240 + 3 * 10 is 990 again.
    const float step = (Width + Style::Gap) / static_cast<float>(std::max<size_t>(shown, 1));
    // Without stats the header moves to the middle of the space above the second row.
    header.placement = PlacementOf(0, shown > 0 ? HeaderTop : (SecondRow - HeaderHeight) / 2, {Width, HeaderHeight});
    for (size_t i = 0; i < stats.size(); ++i) {
        if (i < shown) {
            stats[i].Show(done[i]);
            stats[i].SetPosition(Left + static_cast<float>(i) * step, step - Style::Gap);
        } else {
            stats[i].Hide();
        }
    }
}

core::Routine GameResultWindowView::CountStats() {
    // All stats use the same part, so they finish together, however large their values are.
    co_await Tween(times.StatsTime, Ease::OutQuad, [&](float part) {
        for (CountUpView& stat : stats) {
            stat.Count(part);
        }
    });
}

core::Routine GameResultWindowView::AnimateCores(int32_t amount) {
    // The final amount is set first, so that KeepWidth measures the finished number and not a
    // shorter one from the start of the count.
    cores.Set(Plain(Grouped(amount)));
    KeepWidth(cores); // keeps other elements in place while the number counts up
    coresRow.Object().SetActive(true);
    co_await Tween(times.CoresAnimationTime, Ease::Linear, [&](float part) {
        // Rounding up shows the first unit at once: an amount of 1 appears as 1 as soon as `part`
        // is above 0, not just at the end.
        cores.Set(Plain(Grouped(std::lrint(std::ceil(static_cast<double>(amount) * part)))));
    });
    constexpr float PulseSeconds = 0.3f;
    co_await Tween(PulseSeconds, Ease::Flash, [&](float part) {
        // The scale is 1 at part 0 and 1.35 at part 1, so the easing has to return to 0 to leave
        // the number at its normal size.
        const float scale = 1 + 0.35f * part;
        cores.Object().SetLocalScale({scale, scale, 1});
    });
}

// The line is taken by value, so that the coroutine owns its copy while it is suspended. A hidden
// row is used again if there is one, and a new row is created otherwise.
core::Routine GameResultWindowView::AddLine(ExpLine line) {
    constexpr float Aside = 150;
    constexpr float WorthWidth = 92;
    SceneObject* row = FindFree(lines);
    if (!row) {
        row = &AddRectangle(lines, "Experience", Placement::Middle({0, _lineHeight})).Object();
        AddText(*row, Placement::Inside(0, 0, WorthWidth, 0), "", {.size = Style::Body, .shrinks = true});
        AddText(*row, Placement::Right(WorthWidth), "", TextOf(Style::Body, Align::End), Style::Accent);
    }
    row->SetActive(true);
    // A row from an earlier result may still have another height, so this is set for old and new
    // rows alike.
    row->Get<Rectangle>().placement.size.y = _lineHeight;
    const std::vector<Text*> texts = row->FindAllInChildren<Text>();
    // Relies on the order in which the texts were added above: the source first, then its EXP.
    texts[0]->Set(line.source);
    texts[1]->Set({"Windows/Results.Experience", {{"experience", line.experience}}});
    Rectangle& area = row->Get<Rectangle>();
    // The row fades in while it moves from 150 units aside to its place. The list clips whatever
    // is still outside.
    co_await Tween(times.LineMoveTime, Ease::OutSine, [&](float part) {
        area.alpha = part;
        row->SetLocalPosition({Aside * (1 - part), 0, 0});
    });
}

// The parameters live in the coroutine until the animation ends, so the lambda can refer to them.
core::Routine GameResultWindowView::FillBar(float from, float to) {
    co_await Tween(times.ExpBarStepAnimationTime, times.ExpBarEase,
                   [&](float part) { bar.fill.amount = std::lerp(from, to, part); });
}

core::Routine GameResultWindowView::End(int32_t totalExperience) {
    experience.Set({"Windows/Results.Total", {{"experience", totalExperience}}});
    co_await core::Seconds(times.ButtonsDelay);
    co_await GrowIn(next, times.ButtonsAnimationTime);
    // Happens last, so that the delay and the button's animation can still be sped up.
    speedUp.isInteractable = false;
}

GameResultWindowPresenter::GameResultWindowPresenter(
    shell::CanvasProvider& canvas, shell::WindowsController& windows, const meta::IPlayerLevelController& level,
    const meta::ILevelModelDatabase& levels, const LevelRewardsBuilder& rewards, const shell::IIconsDatabase& icons,
    const RewardInfoHelper& info, shell::IUiSoundController& uiSounds, shell::ISoundController& sounds,
    reports::IAnalytics& analytics, const LocalPlayerStats& stats, const Podium& podium, MatchLocation& location,
    const PlayerTable& players, const meta::IPlayerWeaponsController& weapons)
    : Extends(canvas),
      _windows(windows),
      _level(level),
      _levels(levels),
      _rewards(rewards),
      _icons(icons),
      _info(info),
      _uiSounds(uiSounds),
      _sounds(sounds),
      _analytics(analytics),
      _stats(stats),
      _podium(podium),
      _location(location),
      _players(players),
      _weapons(weapons) {
    // Done once here rather than in Subscribe, so the handler isn't added again with each
    // subscription.
    view.sequence.SpeedUpOnPress(view.speedUp);
}

void GameResultWindowPresenter::Open(const meta::GameResultModel& result) {
    // Copied, because ShowResults and Continue still need the result after this method has
    // returned.
    _result = result;
    view.background.ShowImage(_location.Picture());
    const ItemImage coins = _info.GetCurrencyPicture(meta::ECurrencyType::Cores);
    view.coresPicture.sprite = coins.sprite;
    view.coresPicture.tint = coins.ink;
    view.ShowStats(GetStats());
    const std::optional<PlayerTableRowRecord> own = _players.Own();
    view.ownResult.Set(own ? LocalisedText("Windows/Results.Own", {{"place", own->Place}, {"score", own->Score}})
                           : LocalisedText());
    view.figure.Show(_podium, _result.Result);
    // Has to come before the window's own sound, so that it silences only what was playing
    // already.
    _sounds.StopAll();
    _uiSounds.Play(EUiAudioClipKind::GameResultWindow);
    std::vector<QuestContent> quests;
    for (const auto& quest : _stats.Quests()) {
        quests.push_back(ContentOf(*quest, _info));
    }
    const bool isQuestDone = !quests.empty() && quests.front().IsCompleted();
    // A completed quest needs room, so the number of lines is limited for it. Otherwise the limit
    // is one more than the number of sources, which is enough for all of them and the bonus, and
    // nothing is merged.
    _lines = GetExpLines(_result, isQuestDone ? view.MaxLinesWithQuest : _result.ExpModels.size() + 1);
    view.Begin(_result, _result.BonusExp > 0 ? Style::Premium : Style::Accent, !GetKeys(_result).empty(),
               _lines.size());
    view.ShowQuests(quests);
    // Starts with the level from before the match. ShowExperience moves on from there as the bar
    // fills.
    ShowLevel(_result.PlayerLevelData.Level);
    view.sequence.Start(ShowResults());
}

std::vector<CountUpView::ResultStat> GameResultWindowPresenter::GetStats() const {
    const LocalPlayerStats::Summary done = _stats.Get();
    std::vector<CountUpView::ResultStat> stats{
        {"skull", "Windows/Results.OwnKills", done.Kills},
        {"fire", "Windows/Results.OwnSeries", done.BestSeries},
        {"bolt", "Windows/Results.OwnDamage", done.Damage},
        {"target", "Windows/Results.OwnDistance", done.FarthestKill, "Windows/Results.Metres"},
        {"helmet", "Windows/Results.OwnHeadshots", done.Headshots},
        {"people", "Windows/Results.Assists", done.Assists}};
    // Stats without a value are left out, and ShowStats spreads the others over the full width. If
    // there are more than it has cells for, the first ones in this list win.
    std::erase_if(stats, [](const auto& stat) { return stat.value <= 0; });
    return stats;
}

void GameResultWindowPresenter::Subscribe() {
    view.pause.OnClick.Subscribe(subscribed, _windows.Window<shell::IMatchMenu>().OpenDeferred());
    view.next.OnClick.Subscribe(subscribed, [this] { Continue(); });
}

void GameResultWindowPresenter::ShowLevel(int32_t level) {
    if (const meta::LevelModel* model = _levels.Get(level)) {
        view.ShowLevel(level, SignOf(model->RankName, Icons::GetRankIcon(_icons, model->RankName)),
                       Texts::GetRankName(model->RankName));
    }
    const int32_t next = level + 1;
    std::vector<RewardContent> nextRewards;
    // At the highest level the list stays empty, which hides the panel.
    if (next <= meta::IPlayerLevelController::LevelLimit) {
        nextRewards = _rewards.Build(next, next);
        std::ranges::reverse(nextRewards); // Cores come last, because every level gives some
        for (const inventory::ItemId& weapon : _weapons.GetMissing(_levels.Get(next)->UnlockWeapons)) {
            RewardContent content{.card = _info.GetCardContent(meta::ERewardType::Weapon, weapon.ToText(), 0)};
            content.card.name = {"Windows/Ranks.ForSale", {{"weapon", content.card.name}}};
            // Inserted at the front, so that weapons come before the rewards and are the last to
            // be cut off if there isn't enough room.
            nextRewards.insert(nextRewards.begin(), std::move(content));
        }
    }
    view.ShowNextRewards({"Windows/Results.NextLevel", {{"level", next}}}, nextRewards);
}

core::Routine GameResultWindowPresenter::ShowResults() {
    // With no new EXP this returns at most the player's current bar, whose From is the fill before
    // the match, for instance 0.8 for 80 of 100 EXP.
    const auto steps = GetExpBarAnimations(_levels, _result.PlayerLevelData, 0);
    view.bar.fill.amount = steps.empty() ? 0 : steps.front().From;
    co_await core::Seconds(view.times.StartDelay);
    co_await view.CountStats();
    _uiSounds.Play(EUiAudioClipKind::OtherRewards);
    const auto showTile = [this](const meta::BattleReward& reward) {
        // A single key has no number, while three are shown as "x3".
        NextTile(view.keys).Show(_info.GetCurrencyPicture(reward.CurrencyType), Texts::GetCurrency(reward.CurrencyType),
                                 reward.Amount == 1 ? LocalisedText() : Plain("x" + Grouped(reward.Amount)));
    };
    constexpr size_t MaxKeysWithLargeCores = 1; // kinds of keys that fit next to the large Cores counter
    const std::vector<meta::BattleReward> keys = GetKeys(_result);
    // With several kinds of keys, Cores become an ordinary tile in the same row and aren't counted
    // up.
    if (keys.size() > MaxKeysWithLargeCores) {
        showTile({meta::ECurrencyType::Cores, _result.Cores});
    } else {
        co_await view.AnimateCores(_result.Cores);
    }
    for (const meta::BattleReward& key : keys) {
        // The pause comes before each key, so the first one is also set apart from the Cores.
        co_await core::Seconds(view.times.KeyAnimationTime);
        _uiSounds.Play(EUiAudioClipKind::LinksRewards);
        showTile(key);
    }
    for (const ExpLine& line : _lines) {
        co_await view.AddLine(line);
    }
    co_await ShowExperience();
    if (_level.Level() < meta::IPlayerLevelController::LevelLimit) {
        // _result holds the level from before the match, so the remaining EXP is taken from
        // _level. With 30 of 100 EXP it is 70.
        view.missingExp.Set({"Windows/Results.Missing", {{"experience", _level.Model().Exp - _level.Exp()}}});
    }
    co_await view.End(_result.TotalExp());
}

// Plays the bars one after another and stops for a celebration after each one that fills up.
core::Routine GameResultWindowPresenter::ShowExperience() {
    for (const ExpBarAnimationModel& step : GetExpBarAnimations(_levels, _result.PlayerLevelData, _result.TotalExp())) {
        _uiSounds.Play(EUiAudioClipKind::RankBarProgress);
        co_await view.FillBar(step.From, step.To);
        if (step.LevelUp()) {
            // The step belongs to the level that was just completed, so the level reached is one
            // higher.
            const int32_t reached = step.LevelModel->Level + 1;
            _uiSounds.Play(EUiAudioClipKind::NewRank);
            view.levelUp.Celebrate(reached, _rewards.Build(reached, reached));
            co_await core::Seconds(view.times.LevelUpAnimationTime);
            // The next step starts from 0. If the EXP filled the bar exactly, there is no next
            // step, and the empty bar is right for the new level.
            view.bar.fill.amount = 0;
            ShowLevel(reached);
        }
    }
}

void GameResultWindowPresenter::Continue() {
    reports::SendUiButtonEvent(_analytics, "game_result", "next");
    const int32_t before = _result.PlayerLevelData.Level;
    const meta::LevelModel* start = _levels.Get(before);
    // Compares the names of the ranks, not the levels, because several levels can share a rank. If
    // the old level isn't found, the ordinary rank window opens.
    if (start && start->RankName != _level.Model().RankName) {
        return _windows.Window<NewRankWindowPresenter, int32_t>().Open(before);
    }
    // Opens even if no level was gained; CurrentLevel and NextLevel are then the same.
    _windows.Window<RankWindowPresenter, RankLevelUpData>().Open(
        {.CurrentLevel = before, .NextLevel = _level.Level(), .ExpPercent = _level.PartOfLevel()});
}

} // namespace menu
