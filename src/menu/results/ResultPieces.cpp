/*
 * Supplies the parts shared by the result windows: the place's picture, buttons, the header with
 * result and scores, the countdown and small animation helpers. The countdown and the next button
 * lead to the same click handler, so waiting and pressing have the same effect. Its remaining time
 * is kept in the object between runs.
 */
#include "menu/results/ResultPieces.h"

#include "core/Errors.h"
#include "menu/results/GameResultWindow.h"
#include "shell/language/TranslatorExtensions.h"
#include "shell/scenes/PlacePictures.h"

namespace menu {

using namespace platform;
namespace Texts = shell::TranslatorExtensions;

// Looks the picture up on first use and keeps it. While the result is null, each call tries again.
// The reference points to the member, so it is valid only as long as this object.
const std::shared_ptr<const Texture>& PlayedPlace::Picture() {
    if (!_picture) {
        _picture = shell::PictureOfPlace(_scenes, _match.Scene);
    }
    return _picture;
}

Button& AddPauseButton(Rectangle& window) {
    constexpr float Side = 60;
    return LeadingBack(
        AddButton(window, Placement::At({0, 0}, {Side, Side}, {ResultMargin, ResultMargin}), "", "settings"));
}

Button& AddNextButton(Rectangle& window) {
    constexpr float ArrowSide = 30;
    Button& next = AddButton(window, Placement::At({1, 0}, {260, 60}, {-ResultMargin, ResultMargin}),
                             "Windows/Results.Next", "", ButtonKind::Main);
    // Goes into the stack inside the button, next to the text. This relies on AddButton having
    // created one.
    AddImage(*next.Object().FindBelow<Stack>(), Placement::Middle({ArrowSide, ArrowSide}), Sprite::Symbol("right"),
             Style::DarkInk);
    return next;
}

// Lies outside the button, with its right edge 14 to the left of the button's left edge. As a
// child of the button, it moves and hides with it.
Text& AddClock(Button& next) {
    return AddText(next, {{0, 0}, {0, 1}, {1, 0.5f}, {-14, 0}, {80, 0}}, "", TextOf(Style::Body, Align::End),
                   Style::FaintInk);
}

// `side` gives the direction: -1 places the score 330 left of the middle, 1 places it 330 to the
// right.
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
        return Style::Ink;
    }
    throw core::ArgumentOutOfRangeError("No match ends like that.", "roundResult");
}

void BattleFinishHeaderView::Show(const meta::BattleFinishModel& model, const match::ICommonSettingsHelper& mode,
                                  bool hasScore) {
    const match::ERoundResult result = model.GameResult.Result;
    _title.color = ColorOf(result);
    // The result's name is part of the text's key, as in "HeaderWin", so renaming an enumerator
    // also requires a new key.
    _title.Set(Words("Windows/Menu2d.GameStatisticResult.Header" + core::ToText(result)));
    _mode.Set({"Windows/Results.Mode",
               {{"mode", Texts::GetGameMode(mode.CurrentGameMode())},
                {"subMode", Texts::GetGameSubModeName(mode.CommonSettings().GameSubMode)}}});
    const game::EGameMode played = mode.CurrentGameMode();
    // These two modes show no team scores, even if `hasScore` is true.
    const bool isCounted = played != game::EGameMode::Gunfight && played != game::EGameMode::BattleRoyale;
    for (const auto& [text, score] : {std::pair(&_blue, model.BlueTeamScore), {&_red, model.RedTeamScore}}) {
        text->Set(Plain(score));
        text->Object().SetActive(hasScore && isCounted);
    }
}

void ResultCountdown::LeadOn(core::Lifetime& subscribed, const char* window, Text& clock, Button& next,
                             const meta::GameResultModel& result) {
    // Copies `result`, so the caller's object may go away. `window` is copied only as a pointer,
    // so its text must outlive the subscription.
    next.OnClick.Subscribe(subscribed, [=, this] {
        reports::SendUiButtonEvent(_analytics, window, "next");
        _windows.Window<GameResultWindowPresenter, meta::GameResultModel>().Open(result);
    });
    // Run keeps references to both widgets, which must exist until it ends or is stopped.
    _host.Scheduler().Start(subscribed, Run(clock, next));
}

core::Routine ResultCountdown::Run(Text& clock, Button& next) {
    constexpr float NothingLeft = 0.02f;
    do { // also when one comes back after the time is up: no window can be opened while another one is
        // The cast drops fractions, so 9.7 seconds show as 00:09, and a value just below zero
        // still shows as 00:00. The minutes are fixed, which suits times under a minute.
        clock.Set(Plain(core::Format("00:{0:D2}", static_cast<int32_t>(_left))));
        _left -= co_await core::NextFrame();
    } while (_left > NothingLeft);
    // Acts as a press of the button, so it also runs the handler from LeadOn, including its
    // analytics event.
    next.OnClick();
}

void Storyteller::HurryBy(Button& area) {
    constexpr float Haste = 10;
    area.leadsOn = true;
    area.isSelectable = false;
    // Sets the pace rather than multiplying it, so further presses change nothing.
    area.OnClick.Subscribe(_listening, [this] { _pace = Haste; });
}

// Activates the button first, then grows it from nothing. OutBack goes slightly beyond full size
// before settling. The button must outlive the animation, which holds a reference to its object.
core::Routine PopUp(Button& button, float seconds) {
    SceneObject& object = button.Object();
    object.SetActive(true);
    co_await core::Tween(seconds, core::Ease::OutBack, [&](float part) { object.SetLocalScale({part, part, 1}); });
}

} // namespace menu
