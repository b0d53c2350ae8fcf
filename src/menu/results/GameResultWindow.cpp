#include "menu/results/GameResultWindow.h"

#include "core/math/Angles.h"
#include "menu/results/RankWindow.h"
#include "platform/ui/pieces/Readings.h"
#include "shell/language/TranslatorExtensions.h"
#include "shell/resources/IconsDatabaseExtensions.h"

namespace menu {

using namespace platform;
using core::Ease;
using core::Tween;
using shell::EUiAudioClipKind;
namespace Icons = shell::IconsDatabaseExtensions;
namespace Texts = shell::TranslatorExtensions;

std::vector<ExpLine> GetExpLines(const std::vector<meta::ResultExpModel>& sources) {
    std::vector<meta::ResultExpModel> ordered = sources;
    std::ranges::stable_sort(ordered, std::ranges::greater(), &meta::ResultExpModel::TotalExp);
    std::vector<ExpLine> lines;
    for (const meta::ResultExpModel& source : ordered) {
        Words name = Texts::GetSourceExp(source.ExperienceModel.ExperienceType);
        if (source.Amount != 1) {
            name = {"Windows/Results.Times", {{"source", name}, {"amount", source.Amount}}};
        }
        lines.push_back({std::move(name), source.TotalExp()});
    }
    return lines;
}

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

constexpr float LineHeight = 28;

static void HideAll(const Stack& list) {
    for (const auto& child : list.Object().Children()) {
        child->SetActive(false);
    }
}

/// One that isn't in use, or null.
static SceneObject* FindFree(const Stack& list) {
    for (const auto& child : list.Object().Children()) {
        if (!child->IsSelfActive()) {
            return child.get();
        }
    }
    return nullptr;
}

void GameResultWindowView::Begin(const Color& barColor, bool hasKeys, size_t deedsCount) {
    constexpr size_t Few = 7;
    lines.gap = deedsCount <= Few ? 20 : 3;
    deeds.place.size.y = std::min(deedsCount * (LineHeight + lines.gap) - lines.gap + 28, PanelHeight);
    hurry.isInteractable = true;
    money.isTouchable = match.isTouchable = deeds.isTouchable = false; // they leave that to it
    keys.Object().SetActive(hasKeys);
    coresRow.Object().SetActive(false);
    HideAll(keys);
    HideAll(lines);
    bar.shades = barColor;
    experience.Set("");
    next.Object().SetActive(false);
}

void GameResultWindowView::ShowLevel(int32_t number, const Sprite& rank, const Words& name) {
    levelNumber.Set(Plain(number));
    nextLevel.Set(Plain(number < meta::IPlayerLevelController::LevelLimit ? std::to_string(number + 1) : ""));
    rankIcon.sprite = rank;
    rankName.Set(name);
}

core::Routine GameResultWindowView::AnimateCores(int32_t amount) {
    cores.Set(Plain(Grouped(amount)));
    KeepWidth(cores); // nothing moves while it counts
    coresRow.Object().SetActive(true);
    co_await Tween(times.CoresAnimationTime, Ease::Linear, [&](float part) {
        cores.Set(Plain(Grouped(std::lrint(std::ceil(static_cast<double>(amount) * part)))));
    });
    constexpr float PulseSeconds = 0.3f;
    co_await Tween(PulseSeconds, Ease::Flash, [&](float part) {
        const float scale = 1 + 0.35f * part;
        cores.Object().SetLocalScale({scale, scale, 1});
    });
}

void GameResultWindowView::AddKey(int32_t amount, const ItemPicture& key) {
    constexpr Vector2 Size{78, 100};
    SceneObject* tile = FindFree(keys);
    if (!tile) {
        Rectangle& area = AddPanel(keys, Placement::Middle(Size));
        AddImage(area, Placement::Inside(10, 8, 10, 36), Sprite::Plain());
        AddText(area, Placement::Bottom(32, 0, 3), "", TextOf(Style::Heading, Align::Middle));
        tile = &area.Object();
    }
    tile->SetActive(true);
    Image& picture = *tile->FindBelow<Image>();
    picture.sprite = key.sprite;
    picture.shades = key.ink;
    picture.Object().SetLocalRotation(btQuaternion(btVector3(0, 0, 1), key.turn * core::RadiansPerDegree));
    tile->FindBelow<Text>()->Set(Plain(amount));
}

core::Routine GameResultWindowView::AddLine(ExpLine line) {
    constexpr float Aside = 150;
    constexpr float WorthWidth = 92;
    SceneObject* row = FindFree(lines);
    if (!row) {
        row = &AddRectangle(lines, "Experience", Placement::Middle({0, LineHeight})).Object();
        AddText(*row, Placement::Inside(0, 0, WorthWidth, 0), "", {.size = Style::Body, .shrinks = true});
        AddText(*row, Placement::Right(WorthWidth), "", TextOf(Style::Body, Align::End), Style::Accent);
    }
    row->SetActive(true);
    const std::vector<Text*> texts = row->AllBelow<Text>();
    texts[0]->Set(line.source);
    texts[1]->Set({"Windows/Results.Experience", {{"experience", line.experience}}});
    Rectangle& area = row->Get<Rectangle>();
    co_await Tween(times.LineMoveTime, Ease::OutSine, [&](float part) {
        area.alpha = part;
        row->SetLocalPosition({Aside * (1 - part), 0, 0});
    });
}

core::Routine GameResultWindowView::FillBar(float from, float to) {
    co_await Tween(times.ExpBarStepAnimationTime, times.ExpBarEase,
                   [&](float part) { bar.fill.amount = std::lerp(from, to, part); });
}

Text& GameResultWindowView::AddDeed(int place, const char* name, std::string_view icon) {
    constexpr Vector2 Size{236, 92};
    const float side = place % 2 ? 0.5f : -0.5f;
    const float row = place < 2 ? 0.5f : -0.5f;
    Rectangle& deed = AddRectangle(match, name, Placement::Middle(Size, {side * Size.x, row * Size.y}));
    AddImage(deed, Placement::Left(40, 0, 14), Sprite::Symbol(icon), Style::Faded(Style::Accent, 0.85f));
    AddText(deed, Placement::Inside(68, 52, 6, 8), name, {.size = Style::Small, .shrinks = true}, Style::FaintInk);
    return AddText(deed, Placement::Inside(68, 6, 6, 36), "", TextOf(Style::Title));
}

void GameResultWindowView::ShowDeeds(const OwnDeeds::Summary& done) {
    kills.Set(Plain(done.Kills));
    series.Set(Plain(done.BestSeries));
    damage.Set(Plain(Grouped(done.Damage)));
    distance.Set({"Windows/Results.Metres", {{"metres", done.FarthestKill}}});
}

Stage& GameResultWindowView::AddFigure(Parent story) {
    Stage& stage = AddStage(story, Placement::At({0.5f, 1}, {290, PanelHeight}, {430, -PanelTop}));
    stage.Object().Get<Rectangle>().isTouchable = false;
    stage.canBeTurned = false;
    stage.startYaw = 170;
    return stage;
}

void GameResultWindowView::ShowFigure(const std::function<void(SceneObject&)>& build) {
    constexpr float MetresSeen = 1.78f;
    constexpr float ForRaisedArms = 0.25f;
    figure.Show("Own", build);
    figure.LookAt(nullptr, {.yaw = figure.startYaw, .width = MetresSeen, .shift = {0, ForRaisedArms, 0}});
}

core::Routine GameResultWindowView::End(int32_t totalExperience) {
    experience.Set({"Windows/Results.Total", {{"experience", totalExperience}}});
    co_await core::Seconds(times.ButtonsDelay);
    co_await PopUp(next, times.ButtonsAnimationTime);
    hurry.isInteractable = false;
}

GameResultWindowPresenter::GameResultWindowPresenter(
    shell::CanvasProvider& canvas, shell::WindowsController& windows, const meta::IPlayerLevelController& level,
    const meta::ILevelModelDatabase& levels, const LevelRewardsBuilder& rewards, const shell::IIconsDatabase& icons,
    const RewardInfoHelper& info, shell::IUiSoundController& uiSounds, shell::ISoundController& sounds,
    reports::IAnalytics& analytics, const OwnDeeds& deeds, const Podium& podium, PlayedPlace& place)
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
      _deeds(deeds),
      _podium(podium),
      _place(place) {
    view.story.HurryBy(view.hurry);
}

void GameResultWindowPresenter::Open(const meta::GameResultModel& result) {
    _result = result;
    view.ground.ShowPlace(_place.Picture());
    const ItemPicture coins = _info.GetCurrencyPicture(meta::ECurrencyType::Cores);
    view.coresPicture.sprite = coins.sprite;
    view.coresPicture.shades = coins.ink;
    view.ShowDeeds(_deeds.Get());
    view.ShowFigure([this](SceneObject& figure) { _podium.BuildOwn(figure, _result.Result); });
    _sounds.StopAll();
    _uiSounds.Play(EUiAudioClipKind::GameResultWindow);
    const bool hasBonus = _result.BonusExp > 0;
    view.Begin(hasBonus ? Style::Premium : Style::Accent, !GetKeys(_result).empty(),
               _result.ExpModels.size() + (hasBonus ? 1 : 0));
    ShowLevel(_result.PlayerLevelData.Level);
    view.story.Tell(Tell());
}

void GameResultWindowPresenter::Subscribe() {
    view.pause.OnClick.Subscribe(subscribed, _windows.Window<shell::IMatchMenu>().OpenDeferred());
    view.next.OnClick.Subscribe(subscribed, [this] { GoOn(); });
}

void GameResultWindowPresenter::ShowLevel(int32_t level) {
    if (const meta::LevelModel* model = _levels.Get(level)) {
        view.ShowLevel(level, Icons::GetRankIcon(_icons, model->RankName), Texts::GetRankName(model->RankName));
    }
}

core::Routine GameResultWindowPresenter::Tell() {
    const auto steps = GetExpBarAnimations(_levels, _result.PlayerLevelData, 0);
    view.bar.fill.amount = steps.empty() ? 0 : steps.front().From;
    co_await core::Seconds(view.times.StartDelay);
    _uiSounds.Play(EUiAudioClipKind::OtherRewards);
    co_await view.AnimateCores(_result.Cores);
    for (const meta::BattleReward& key : GetKeys(_result)) {
        co_await core::Seconds(view.times.KeyAnimationTime);
        _uiSounds.Play(EUiAudioClipKind::LinksRewards);
        view.AddKey(key.Amount, _info.GetCurrencyPicture(key.CurrencyType));
    }
    for (const ExpLine& line : GetExpLines(_result.ExpModels)) {
        co_await view.AddLine(line);
    }
    if (_result.BonusExp > 0) {
        const ExpLine bonus{"Windows/Menu2d.GameStatisticResult.Vip", _result.BonusExp};
        co_await view.AddLine(bonus);
    }
    co_await TellExperience();
    co_await view.End(_result.TotalExp());
}

core::Routine GameResultWindowPresenter::TellExperience() {
    for (const ExpBarAnimationModel& step : GetExpBarAnimations(_levels, _result.PlayerLevelData, _result.TotalExp())) {
        _uiSounds.Play(EUiAudioClipKind::RankBarProgress);
        co_await view.FillBar(step.From, step.To);
        if (step.LevelUp()) {
            const int32_t reached = step.LevelModel->Level + 1;
            _uiSounds.Play(EUiAudioClipKind::NewRank);
            view.levelUp.Celebrate(reached, _rewards.BuildAll(reached));
            co_await core::Seconds(view.times.LevelUpAnimationTime);
            view.bar.fill.amount = 0;
            ShowLevel(reached);
        }
    }
}

void GameResultWindowPresenter::GoOn() {
    reports::SendUiButtonEvent(_analytics, "game_result", "next");
    _windows.Window<RankWindowPresenter, RankLevelUpData>().Open({.CurrentLevel = _result.PlayerLevelData.Level,
                                                                  .NextLevel = _level.Level(),
                                                                  .ExpPercent = _level.PartOfLevel()});
}

} // namespace menu
