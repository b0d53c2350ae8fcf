/*
 * Builds the round action button and adapts it to touch input or to a keyboard or gamepad. Owners
 * call ActionButtons::Show every frame; it applies the rules for visibility and passes the current
 * device and key name on to the button. Covers and countdown are set separately. Two components
 * animate on their own updates: SmoothFill moves a cover towards its goal, and
 * AbilityButtonAnimator colours the icon and plays the ring.
 */
#include "battle/hud/panels/ActionButton.h"

#include "battle/hud/HudStyle.h"
#include "core/runtime/Tween.h"

#include <cmath>

namespace battle {

using platform::InputDevice;

namespace {

constexpr float ThumbSize = 88;
constexpr platform::Vector2 TileSize{64, 84}; // as tall as the weapon panel next to it

// The cover starts empty. SetCover relies on the SmoothFill that is added here.
Image& AddFiller(platform::Parent parent, float alpha) {
    Image& filler = AddImage(parent, Placement::Fill(), Sprite::Round(ThumbSize), Style::Faded(Style::Backdrop, alpha));
    filler.fill = {platform::Fill::From::Clockwise, 0};
    filler.Object().Add<SmoothFill>();
    return filler;
}

/// Adds a label that looks like a key on a keyboard and is as wide as the key's name.
Text& AddKeyCap(platform::Parent parent) {
    Stack& cap = AddStack(parent, Placement::At({0, 0}, {}, {6, 7}), Direction::Right, 0, 5);
    cap.Object().Get<Rectangle>().fitsContentHeight = true;
    cap.Object().Add<platform::Plate>(Style::Faded(Style::TextColor, 0.85f)).corner = 5;
    return AddLabel(cap, "", TextOf(Style::Small, Align::Middle), Style::Panel);
}

} // namespace

void SmoothFill::OnUpdate(float deltaSeconds) {
    constexpr float CatchUpSeconds = 0.15f;
    float& shown = Object().Get<Image>().fill.amount;
    // Closes a share of the gap that depends on the elapsed time, so the speed is the same at any
    // frame rate: about 63% after 0.15 seconds, however many frames that took.
    shown += (amount - shown) * (1 - std::exp(-deltaSeconds / CatchUpSeconds));
}

void AbilityButtonAnimator::OnUpdate(float deltaSeconds) {
    constexpr float StartAlpha = 0.3f;
    constexpr float EndAlpha = 0.8f;
    constexpr float PulseSeconds = 0.5f; // from dark to bright
    // Outside the active state the clock stays at 0, so each pulse begins at its darkest point.
    _seconds = _state == State::Active ? std::fmod(_seconds + deltaSeconds, 2 * PulseSeconds) : 0;
    // Rises from 0 to 1 in the first half of the cycle and falls back in the second: at 0.75
    // seconds, min(0.75, 0.25) / 0.5 = 0.5.
    const float phase = std::min(_seconds, 2 * PulseSeconds - _seconds) / PulseSeconds;
    const float alpha = std::lerp(StartAlpha, EndAlpha, core::Eased(core::Ease::InSine, phase));
    _icon.tint = _state == State::Normal      ? normalColor
                 : _state == State::PreActive ? HudStyle::Yellow
                                              : Style::Faded(HudStyle::Yellow, alpha);

    constexpr float GrowSeconds = 0.25f;
    constexpr float ChargedSeconds = 0.7f;
    _chargedSeconds += deltaSeconds;
    // OutBack overshoots the full size a little before it settles.
    const float size = core::Eased(core::Ease::OutBack, std::min(_chargedSeconds / GrowSeconds, 1.0f));
    _charged.Object().SetLocalScale({size, size, 1});
    // The clamp keeps the ring opaque until 0.45 seconds; then it fades and is gone at 0.7. At
    // 0.575 seconds, alpha is 0.5.
    _charged.alpha = std::clamp((ChargedSeconds - _chargedSeconds) / GrowSeconds, 0.0f, 1.0f);
    _charged.Object().SetActive(_charged.alpha > 0);
}

void AbilityButtonAnimator::PlayChargedState() {
    // Restarting the clock is enough, even if the ring is inactive: the animator sits on the
    // button's face, so its next update shows the ring again.
    _chargedSeconds = 0;
}

void AbilityButtonAnimator::StopAll() {
    StopActiveState();
    // Any value from ChargedSeconds upwards means that the animation is over. With a smaller one,
    // the next update would bring the ring back.
    _chargedSeconds = 1;
    _charged.Object().SetActive(false);
}

// Members are initialised in the order of their declaration, so face must be declared before
// everything that is built inside it, and icon and ring before animator. The empty placements of
// face and ring are filled in by SetDevice.
ActionButton::ActionButton(platform::Parent parent, platform::Vector2 thumbOffset, platform::Vector2 keyOffset)
    : face(AddImage(parent, Placement(), Sprite::Round(ThumbSize), Style::Faded(Style::Panel, BackgroundAlpha))),
      edge(AddImage(face, Placement::Fill(), Sprite::Line(ThumbSize, 2), Style::Faded(Style::TextColor, 0.35f))),
      icon(AddImage(face, Placement::Fill(15), Sprite::Symbol("question"))),
      ring(AddImage(face, Placement(), Sprite::Plain(), Style::Accent)),
      firstFiller(AddFiller(face, 0.72f)),
      secondaryFiller(AddFiller(face, 0.35f)),
      usesCount(AddHudText(face, Placement::At({1, 0}, {34, 24}), Style::Body, Align::End)),
      cooldownText(AddHudText(face, Placement::Fill(), Style::Heading)),
      key(AddKeyCap(face)),
      button(face.Object().Add<PassThroughButton>()),
      animator(face.Object().Add<AbilityButtonAnimator>(icon, ring.Area())),
      _thumbOffset(thumbOffset),
      _keyOffset(keyOffset) {}

void ActionButton::SetDevice(InputDevice device, std::string_view keyName) {
    key.Set(Plain(keyName)); // the key may have changed even if the device hasn't
    // The layout below is only redone when the device changes, since this runs in every frame in
    // which the button is shown.
    if (std::exchange(_device, device) == device) {
        return;
    }
    const bool isTouch = device == InputDevice::Touch;
    const platform::Vector2 size = isTouch ? platform::Vector2{ThumbSize, ThumbSize} : TileSize;
    const platform::Vector2 offset = isTouch ? _thumbOffset : _keyOffset;
    const float radius = isTouch ? ThumbSize : Style::Corner;
    // The horizontal offset is given as a distance inwards from the right edge, hence the minus
    // sign.
    face.Area().placement = Placement::At({1, 0}, size, {-offset.x, offset.y});
    face.Area().isTouchable = isTouch;
    for (Image* image : {&face, &firstFiller, &secondaryFiller}) {
        image->sprite = Sprite::Round(radius);
    }
    // Distance from the button's edge to the ring. It is smaller without touch input, because the buttons are then
    // closer to each other.
    const float reach = isTouch ? 7 : 3;
    // A negative margin lets the ring extend beyond the face. The sprite's radius grows by the
    // same amount, so that both outlines stay parallel.
    ring.Area().placement = Placement::Fill(-reach);
    ring.sprite = Sprite::Line(radius + reach, isTouch ? 4 : 3);
    edge.Object().SetActive(isTouch);
    usesCount.text.Area().placement.position = isTouch ? platform::Vector2{-14, 6} : platform::Vector2{-8, 5};
    // The label's parent is the key cap, which would otherwise remain as an empty plate.
    key.Object().Parent()->SetActive(!keyName.empty());
    PlaceIcon();
}

// Normally only sets the goal and leaves the movement to SmoothFill. An immediate change also sets
// the visible amount, so that nothing is left to animate.
void ActionButton::SetCover(Image& filler, float amount, bool isImmediate) const {
    float& goal = filler.Object().Get<SmoothFill>().amount;
    goal = std::clamp(amount, 0.0f, 1.0f);
    if (isImmediate) {
        filler.fill.amount = goal;
    }
}

void ActionButton::ShowSeconds(int32_t seconds) {
    // Text and layout are only touched when the number changes, as callers repeat the same value
    // in many frames.
    if (std::exchange(_secondsShown, seconds) != seconds) {
        cooldownText.Set(Plain(seconds));
        PlaceIcon();
    }
    cooldownText.Object().SetActive(seconds > 0);
}

// Makes room for the countdown by shrinking the icon and moving it aside. On touch devices it goes
// from 42 units (88 minus two margins of 23) to 26, otherwise from 40 to 24. Must run whenever the
// device or the number changes.
void ActionButton::PlaceIcon() const {
    const bool isWaiting = _secondsShown > 0;
    if (_device == InputDevice::Touch) {
        icon.Area().placement = isWaiting ? Placement::At({0.5f, 1}, {26, 26}, {0, -11}) : Placement::Fill(23);
        cooldownText.Area().placement = Placement::Inside(0, 24, 0, 0);
    } else {
        icon.Area().placement =
            isWaiting ? Placement::At({0, 1}, {24, 24}, {6, -16}) : Placement::At({0.5f, 1}, {40, 40}, {0, -7});
        cooldownText.Area().placement = Placement::Inside(24, 8, 2, 36);
    }
}

bool ActionButtons::Show(ActionButton& button, players::EInputCommand command, shell::KeyAction key,
                         bool isAvailable) const {
    const bool isShown = isAvailable && _controls.IsAllowed(command) && !_aiming.IsAiming(_localPlayer.EntityId());
    button.SetActive(isShown);
    // A hidden button keeps its old layout; a device change in the meantime is picked up when it
    // is next shown.
    if (isShown) {
        const InputDevice device = _host.Input().Device();
        button.SetDevice(device, GetKeyName(key, device));
    }
    return isShown;
}

} // namespace battle
