/*
 * A click on the button builds a bubble under the canvas root, and OnUpdate places it, fades it
 * and finally destroys it. A touch or the time limit only starts the fade: Hide clears _isShown
 * and restarts _seconds, which serves both as the age of the bubble and as the clock of the fade.
 * Touches are noticed in two ways, through the canvas owner's OnPress and through a rising number
 * of pointers.
 */
#include "platform/ui/widgets/ContextTooltip.h"

#include "platform/ui/Interface.h"

namespace platform {

namespace {

constexpr float AutoHideSeconds = 5;
constexpr float FadeSeconds = 0.25f;
// If a touch closes a bubble, a press of its button within this time is part of the same tap, and doesn't open the
// bubble again.
constexpr float SameTapSeconds = 0.3f;
constexpr float Width = 380;

} // namespace

void ContextTooltip::OnEnabled() {
    Object().Get<Button>().OnClick.Subscribe(ActiveLifetime(), [this] { OnClick(); });
    Object().FindInParents<Canvas>()->Owner().OnPress.Subscribe(ActiveLifetime(),
                                                                [this](const PointerTarget&) { HideOnTouch(); });
}

// The bubble is a child of the canvas root and not of the button, so it has to be destroyed
// explicitly. Also used to clean up before a new bubble and after a fade.
void ContextTooltip::OnDisabled() {
    _isShown = false;
    if (_bubble) {
        _bubble->Object().Destroy();
        _bubble = {};
    }
}

void ContextTooltip::OnClick() {
    if (_ignoringSeconds <= 0) {
        Show();
    }
}

void ContextTooltip::Show() {
    // Removes a bubble that is still shown or fading, so that a button never has two.
    OnDisabled();
    Rectangle& root = Object().FindInParents<Canvas>()->Object().Get<Rectangle>();
    Rectangle& bubble = AddRectangle(root, "Tooltip", Placement::Middle({Width, 0}));
    bubble.fitsContentHeight = true;
    bubble.Object().Add<Plate>(Style::Solid(Style::Raised), Style::Accent, 12);
    Stack& lines = bubble.Object().Add<Stack>(Direction::Down, 0, 16);
    AddLabel(lines, text, {.size = Style::Small + 1, .wraps = true});
    bubble.alpha = 0;
    ScaleUpAnimator& growth = bubble.Object().Add<ScaleUpAnimator>();
    growth.scaleDuration = FadeSeconds;
    growth.RunWithBounce(bubble.Object());
    _bubble = bubble;
    _isShown = true;
    _seconds = 0;
}

void ContextTooltip::Hide() {
    // Only the first call restarts the clock. Otherwise, touches during the fade would begin it
    // again.
    if (std::exchange(_isShown, false)) {
        _seconds = 0;
    }
}

void ContextTooltip::HideOnTouch() {
    if (_isShown) {
        _ignoringSeconds = SameTapSeconds;
        Hide();
    }
}

void ContextTooltip::OnUpdate(float deltaSeconds) {
    const size_t pointers = Object().FindInParents<Canvas>()->Owner().Pointers().size();
    const bool isTouched = pointers > std::exchange(_pointers, pointers);
    _seconds += deltaSeconds;
    _ignoringSeconds -= deltaSeconds;
    if (!_bubble) {
        return;
    }
    // Hide sets _seconds to 0, so the fade below starts at full opacity in this same frame.
    if (isTouched) {
        HideOnTouch();
    } else if (_seconds >= AutoHideSeconds) {
        Hide();
    }
    Place(*_bubble);
    const float part = std::min(_seconds / FadeSeconds, 1.0f);
    if (_isShown) {
        _bubble->alpha = core::Eased(core::Ease::OutSine, part);
        return;
    }
    const float left = 1 - core::Eased(core::Ease::InSine, part);
    _bubble->alpha = left;
    // The fade sets the scale itself from here on, so the animator must no longer drive it.
    _bubble->Object().Get<ScaleUpAnimator>().SetEnabled(false);
    _bubble->Object().SetLocalScale({left, left, 1});
    if (part == 1) {
        OnDisabled();
    }
}

/// Places the bubble above its button, or below if there isn't enough room.
void ContextTooltip::Place(Rectangle& bubble) const {
    constexpr float Gap = 8;
    const Rectangle& root = Object().FindInParents<Canvas>()->Object().Get<Rectangle>();
    const Rectangle& own = Object().Get<Rectangle>();
    // The button and the canvas have different local spaces, so corners go through screen
    // coordinates.
    const Vector2 low = root.ToLocal(own.ToScreen(own.LocalBox().min));
    const Vector2 high = root.ToLocal(own.ToScreen(own.LocalBox().max));
    const Box& screen = root.LocalBox();
    const bool fitsAbove = high.y + Gap + bubble.Size().y < screen.max.y;
    // On a canvas 1000 wide, this is 310 - 8 = 302. A bubble centred there ends at 492, one gap
    // before the edge at 500.
    const float aside = (screen.max.x - screen.min.x - Width) / 2 - Gap;
    // The pivot is on the edge that faces the button, so the gap stays the same whatever height
    // the text needs.
    bubble.placement.pivot = {0.5f, fitsAbove ? 0.0f : 1.0f};
    bubble.placement.position = {std::clamp((low.x + high.x) / 2, -aside, aside),
                                 fitsAbove ? high.y + Gap : low.y - Gap};
}

Button& AddInfo(Parent parent, const Placement& placement, const LocalisedText& text) {
    Button& info = AddButton(parent, placement, "", "info");
    info.Object().Add<ContextTooltip>(text);
    return info;
}

} // namespace platform
