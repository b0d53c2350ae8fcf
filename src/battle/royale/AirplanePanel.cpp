/*
 * Lets the player look around and jump out while the panel is shown. Each update adds the turning
 * from touch and other input to an angle that the presenter keeps, and passes it to the camera.
 * The button and the jump key both lead to DoAirdrop.
 */
#include "battle/royale/AirplanePanel.h"

#include "battle/input/PlayerKeys.h"
#include "shell/language/TranslatorExtensions.h"

#include <algorithm>

namespace battle::royale {

// Initialises the view's look member, so it may only use members declared before that one, such as
// priorities.
TouchLookJoystickBehaviour& AirplanePanelView::AddLook() {
    Rectangle& area = AddRectangle(panel, "Look", Placement::Fill());
    area.isTouchable = true;
    return area.Object().Add<TouchLookJoystickBehaviour>(priorities);
}

void AirplanePanelPresenter::Subscribe() {
    _isShown = true;
    view->goal.Set(shell::TranslatorExtensions::GetGameModeGoal(game::EGameMode::BattleRoyale));
    view->airdropButton.Object().SetActive(_gameplay.GameplayType() != game::EGameplayType::Replay);
    view->airdropButton.OnClick.Subscribe(subscribed, [this] { _controls.DoAirdrop(); });
}

void AirplanePanelPresenter::Unsubscribe() {
    Extends::Unsubscribe();
    _isShown = false;
    if (view) {
        view->priorities.Clear();
        // The result is dropped on purpose, so that leftover movement doesn't turn the camera when
        // the panel is shown again.
        view->look.Take();
    }
}

void AirplanePanelPresenter::Update(float deltaTime) {
    if (!_isShown || !view || _pause.IsInputPaused()) {
        return;
    }
    constexpr float MaxPitch = 50; // degrees
    constexpr float MinPitch = -70;
    const platform::Input& input = _host.Input();
    view->priorities.RemoveLifted(_host.Interface().Pointers());
    _look = _look + _helper.ApplySensitivityAndLimit(view->look.Take()) +
            DegreesTurned(input, deltaTime) * _helper.Sensitivity();
    // Clamping the stored angle lets the view turn back at once: at 50, an input of 30 more leaves
    // 50, and 10 less then gives 40.
    _look.y = std::clamp(_look.y, MinPitch, MaxPitch);
    _camera.Rotate(_look);

    SetCaption(view->airdropButton,
               {"Windows/Battle.Airdrop", {{"key", GetKeyPrefix(shell::KeyAction::Jump, input.Device())}}});
    const std::string forwardKey = GetKeyName(shell::KeyAction::Forward, input.Device());
    // The hint is blank if the current device has no name for the forward key.
    view->glide.Set(forwardKey.empty() ? core::LocalisedText()
                                       : core::LocalisedText("Windows/Battle.Glide", {{"key", forwardKey}}));
    if (WasPressed(input, shell::KeyAction::Jump)) {
        _controls.DoAirdrop();
    }
}

} // namespace battle::royale
