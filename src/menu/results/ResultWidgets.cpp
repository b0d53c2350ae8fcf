/*
 * Builds the widgets that the windows after a match have in common and runs the logic that moves
 * players on from them. Reward tiles are reused: a list hides its tiles and then hands hidden ones
 * out again. The countdown keeps its remaining time between windows. Each window gives it a button
 * and a clock, and both a press and the end of the time go through that button's click event.
 */
#include "menu/results/ResultWidgets.h"

#include "core/Errors.h"
#include "core/math/Angles.h"
#include "menu/results/GameResultWindow.h"
#include "shell/language/TranslatorExtensions.h"
#include "shell/resources/LootBoxColors.h"

namespace menu {

using namespace platform;
namespace Texts = shell::TranslatorExtensions;

Button& AddPauseButton(Rectangle& window) {
    constexpr float Side = 60;
    return AsBackButton(
        AddButton(window, Placement::At({0, 0}, {Side, Side}, {ResultMargin, ResultMargin}), "", "settings"));
}

Button& AddNextButton(Rectangle& window) {
    constexpr float ArrowSide = 30;
    Button& next = AddButton(window, Placement::At({1, 0}, {260, 60}, {-ResultMargin, ResultMargin}),
                             "Windows/Results.Next", "", ButtonKind::Main);
    // The arrow goes into the stack inside the button, next to the label. The dereference relies
    // on AddButton putting a Stack there.
    AddImage(*next.Object().FindInChildren<Stack>(), Placement::Middle({ArrowSide, ArrowSide}), Sprite::Symbol("right"),
             Style::DarkTextColor);
    return next;
}

Text& AddClock(Button& next) {
    constexpr Vector2 Size{104, 44};
    Rectangle& background = AddRectangle(next, "Clock", {{0, 0.5f}, {0, 0.5f}, {1, 0.5f}, {-Style::Gap, 0}, Size});
    background.Object().Add<Plate>(Style::Faded(Style::Panel, 0.8f), Style::Edge);
    return AddText(background, Placement::Fill(), "", TextOf(Style::Heading, Align::Middle));
}

LocalPlayerFigureView::LocalPlayerFigureView(Parent parent)
    : _light(AddImage(parent, Placement::Middle({300, 420}, {-436, 10}), Sprite::Soft(150, 150))),
      _stage(AddStage(parent, Placement::Middle({360, 580}, {-436, 18}))) {
    _stage.Object().Get<Rectangle>().isTouchable = false;
    _stage.canBeTurned = false;
    _stage.startYaw = 190;
}

void LocalPlayerFigureView::Show(const Podium& podium, match::ERoundResult result) {
    constexpr float VisibleMetres = 1.72f;
    constexpr float ForRaisedArms = 0.15f;
    _light.tint = Style::Faded(IsWin(result) ? Style::Premium : Style::Armour, 0.3f);
    _stage.Show("Own", [&](SceneObject& figure) { podium.BuildLocalPlayer(figure, result); });
    _stage.LookAt(nullptr, {.yaw = _stage.startYaw, .width = VisibleMetres, .shift = {0, ForRaisedArms, 0}});
}

// Overwrites everything that depends on the reward, even the rotation when turn is 0, because
// NextTile hands out tiles that still hold an earlier reward.
void RewardTile::Show(const ItemImage& picture, const LocalisedText& name, const LocalisedText& amount) {
    _picture.sprite = picture.sprite;
    _picture.tint = picture.ink;
    _picture.Object().SetLocalRotation(btQuaternion(btVector3(0, 0, 1), picture.turn * core::RadiansPerDegree));
    _name.Set(name);
    _amount.Set(amount);
}

// Each child of the row must be a RewardTile, since any hidden child may be picked. To refill a
// row, call HideAll first: with three tiles and two rewards, the first two are reused and the
// third stays hidden.
RewardTile& NextTile(Stack& row) {
    SceneObject* tile = FindFree(row);
    if (!tile) {
        tile = &AddRectangle(row, "Tile", Placement::Middle(RewardTile::Size)).Object();
        tile->Add<RewardTile>();
    }
    tile->SetActive(true);
    return tile->Get<RewardTile>();
}

void HideAll(const Stack& list) {
    for (const auto& child : list.Object().Children()) {
        child->SetActive(false);
    }
}

SceneObject* FindFree(const Stack& list) {
    for (const auto& child : list.Object().Children()) {
        // Checks the element's own flag, so elements don't count as free just because the whole
        // list is hidden.
        if (!child->IsSelfActive()) {
            return child.get();
        }
    }
    return nullptr;
}

Text& BattleFinishHeaderView::AddScore(float side, const Color& color) {
    constexpr float FromMiddle = 330;
    return AddText(_area, Placement::Middle({150, Height}, {side * FromMiddle, 8}), "",
                   TextOf(Style::Display - 18, Align::Middle), color);
}

static Color ColorOf(match::ERoundResult result) {
    switch (result) {
    case match::ERoundResult::Win:
        return Style::Accent;
    case match::ERoundResult::Lose:
        return Style::Bad;
    case match::ERoundResult::Draw:
        return Style::TextColor;
    }
    throw core::ArgumentOutOfRangeError("Unknown round result.", "roundResult");
}

// Loot box types count down as places go up: place 1 gives type 2, place 2 type 1, place 3 type 0,
// and place 4 nothing. Reordering ELootBoxType would change the medals.
std::optional<Color> MedalColorOf(int32_t place) {
    constexpr int32_t Medals = 3;
    return place <= Medals ? std::optional(shell::LootBoxColorOf(static_cast<meta::ELootBoxType>(Medals - place)))
                           : std::nullopt;
}

void ShowResult(Text& text, const meta::GameResultModel& result) {
    text.Set(result.WasCut ? LocalisedText("Windows/Battle.Cut")
                           : LocalisedText("Windows/Menu2d.GameStatisticResult.Header" + core::ToText(result.Result)));
    // The colour follows the result even if the match was cut and the text doesn't name the
    // result.
    text.color = ColorOf(result.Result);
}

void BattleFinishHeaderView::Show(const meta::BattleFinishModel& model, const match::ICommonSettingsHelper& mode,
                                  bool hasScore) {
    ShowResult(_title, model.GameResult);
    _mode.Set({"Windows/Results.Mode",
               {{"mode", Texts::GetGameMode(mode.CurrentGameMode())},
                {"subMode", Texts::GetGameSubModeName(mode.CommonSettings().GameSubMode)}}});
    _mode.color = Style::TextColor;
    const game::EGameMode played = mode.CurrentGameMode();
    const bool isCounted = played != game::EGameMode::Gunfight && played != game::EGameMode::BattleRoyale;
    for (const auto& [text, score] : {std::pair(&_blue, model.BlueTeamScore), {&_red, model.RedTeamScore}}) {
        text->Set(Plain(Grouped(score)));
        text->Object().SetActive(hasScore && isCounted);
    }
}

// The click handler copies result but only the pointer in window, so pass a string that outlives
// the subscription, such as a literal. The time isn't reset here: a player who leaves the first
// window after 6 of 15 seconds has 9 left in the next. Without an earlier Start, the earnings open
// after one frame.
void ResultCountdown::ContinueToEarnings(core::Lifetime& subscribed, const char* window, Text& clock, Button& next,
                                         const meta::GameResultModel& result) {
    next.OnClick.Subscribe(subscribed, [=, this] {
        reports::SendUiButtonEvent(_analytics, window, "next");
        _windows.Window<GameResultWindowPresenter, meta::GameResultModel>().Open(result);
    });
    _host.Scheduler().Start(subscribed, Run(clock, next));
}

core::Routine ResultCountdown::Run(Text& clock, Button& next) {
    constexpr float NearlyZero = 0.02f;
    do { // waits at least one frame, even if the time is up, because no window can open while another one is opening
        // The cast cuts off fractions, so 14.9 shows as 00:14. The minutes are fixed text, so
        // Seconds has to stay below 60.
        clock.Set(Plain(core::Format("00:{0:D2}", static_cast<int32_t>(_left))));
        _left -= co_await core::NextFrame();
    } while (_left > NearlyZero);
    // Fires the same event as a press, so analytics also gets a "next" when the time runs out.
    next.OnClick();
}

void SequencePlayer::SpeedUpOnPress(Button& area) {
    constexpr float Haste = 10;
    area.isDefaultButton = true;
    area.isSelectable = false;
    // The higher speed lasts until the next Start sets it back to 1.
    area.OnClick.Subscribe(_subscriptions, [this] { _speed = Haste; });
}

core::Routine GrowIn(Button& button, float seconds) {
    SceneObject& object = button.Object();
    object.SetActive(true);
    // OutBack overshoots, so the button is briefly larger than its full size before it settles.
    co_await core::Tween(seconds, core::Ease::OutBack, [&](float part) { object.SetLocalScale({part, part, 1}); });
}

} // namespace menu
