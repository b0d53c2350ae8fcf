/*
 * Draws a picture for each supported pair of gesture and input device, and shows at most one of
 * them at a time. The view builds all pictures in its constructor from the Rows table and hides
 * them. The presenter remembers the gesture of the current step when the step changes, and on each
 * update combines it with the device in use and the weapon in hand. Animation is left to
 * components on the pictures, which restart when a picture is enabled.
 */
#include "battle/tutorial/TutorialHints.h"

#include "core/runtime/Tween.h"
#include "shell/settings/Keys.h"
#include "shell/windows/Animations.h"

#include <cmath>

namespace battle {

using platform::InputDevice;
using platform::Parent;
using platform::Vector2;

namespace {

/// Moves its object along a path, again and again.
class Sway final : public platform::Component {
public:
    enum class Kind { BackAndForth, FadeOut }; // FadeOut: fades out on the way, then starts again

    Sway(Vector2 movement, float seconds, Kind kind) : _movement(movement), _duration(seconds), _kind(kind) {}

    // Every later position is an offset from this one, so the movement can't drift. The rectangle
    // must therefore be at its starting place before the component is added.
    void OnCreated() override { _start = Object().Get<Rectangle>().placement.position; }
    void OnEnabled() override { _seconds = 0; }
    void OnUpdate(float deltaSeconds) override {
        _seconds += deltaSeconds;
        // Runs from 0 to 2, where 1 is the far end. With a duration of 0.6 s, 0.9 s gives 1.5, and
        // the smaller of 1.5 and 0.5 puts the object halfway on its way back.
        const float share = std::fmod(_seconds / _duration, 2.0f);
        Rectangle& area = Object().Get<Rectangle>();
        if (_kind == Kind::BackAndForth) {
            area.placement.position =
                _start + _movement * core::Eased(core::Ease::InOutSine, std::min(share, 2 - share));
        } else {
            // Folds the second half onto the first, so that the object jumps back to the start
            // instead of returning. Squaring keeps it clear for longer: halfway through, alpha is
            // still 0.75.
            const float once = std::fmod(share, 1.0f);
            area.placement.position = _start + _movement * core::Eased(core::Ease::OutQuad, once);
            area.alpha = 1 - once * once;
        }
    }

private:
    const Vector2 _movement;
    const float _duration;
    const Kind _kind;
    Vector2 _start;
    float _seconds = 0;
};

/// Makes a key or button flash every second, to show that the player should press it.
void LightUp(const Image& part) {
    part.Object().Add<shell::ImageFlicker>(core::CustomCurve::EaseInOut(0, 0, 0.5f, 1));
}

constexpr float KeySize = 52;

// Draws the filled shape and its outline, and returns the area so that callers can put a glow or a
// label on it.
Rectangle& AddFace(Parent parent, const Placement& placement, float radius) {
    Image& face = AddImage(parent, placement, Sprite::Round(radius), Style::Raised);
    AddImage(face, Placement::Fill(), Sprite::Line(radius, 2), Style::FaintTextColor);
    return face.Area();
}

void AddGlow(Rectangle& face, float radius) {
    LightUp(AddImage(face, Placement::Fill(), Sprite::Round(radius), Style::Accent));
}

Rectangle& AddKey(Parent parent, std::string_view name, Vector2 position, bool glows, float width = KeySize,
                  float radius = Style::Corner) {
    Rectangle& face = AddFace(parent, Placement::Middle({width, KeySize}, position), radius);
    // The glow is added before the text, so that the label lies on top of it.
    if (glows) {
        AddGlow(face, radius);
    }
    AddText(face, Placement::Fill(), Plain(std::string(name)), TextOf(Style::Heading - 4, Align::Middle));
    return face;
}

/// Shows the label that a key has on the player's own keyboard.
class KeyName final : public platform::Component {
public:
    explicit KeyName(shell::KeyAction action) : _action(action) {}

    // Read again on each update, so a key that is reassigned during the match gets its new label.
    void OnUpdate(float) override { Object().Get<Text>().Set(Plain(GetKeyName(_action, InputDevice::Keys))); }

private:
    const shell::KeyAction _action;
};

// Creates the key with an empty label, which KeyName then fills. AddKey adds its text even for an
// empty name, and the search for a Text relies on this.
void AddLetter(Parent parent, shell::KeyAction action, Vector2 position, bool glows = false) {
    AddKey(parent, "", position, glows).Object().FindInChildren<Text>()->Object().Add<KeyName>(action);
}

Rectangle& AddMouse(Parent parent, bool glows) {
    constexpr Vector2 Size{62, 94};
    constexpr float ButtonHeight = 38;
    constexpr float Radius = 30;
    Rectangle& body = AddFace(parent, Placement::Middle(Size), Radius);
    if (glows) {
        // Covers the left button: half of the width of 62 less 4 makes 27, and the height is 34.
        // The offsets from the upper left corner keep it inside the outline.
        LightUp(AddImage(body, Placement::At({0, 1}, {Size.x / 2 - 4, ButtonHeight - 4}, {3, -4}), Sprite::Round(12),
                         Style::Accent));
    }
    AddImage(body, Placement::At({0.5f, 1}, {2, ButtonHeight}), Sprite::Plain(), Style::FaintTextColor);
    AddImage(body, Placement::Top(2, 2, ButtonHeight), Sprite::Plain(), Style::FaintTextColor);
    return body;
}

// The bed stays where it is, and only the head is returned, so a sway moves the head together with
// its label. The head can move (104 - 58) / 2 = 23 before it touches the rim, which is about the
// 24 that the hints use.
Rectangle& AddStick(Parent parent, std::string_view name) {
    constexpr float Bed = 104;
    constexpr float Head = 58;
    AddImage(parent, Placement::Middle({Bed, Bed}), Sprite::Round(Bed), Style::Sunken);
    AddImage(parent, Placement::Middle({Bed, Bed}), Sprite::Line(Bed, 2), Style::FaintTextColor);
    Rectangle& head = AddFace(parent, Placement::Middle({Head, Head}), Head);
    AddText(head, Placement::Fill(), Plain(std::string(name)), TextOf(Style::Heading - 4, Align::Middle));
    return head;
}

/// Shows where to put a thumb on the screen.
Rectangle& AddThumb(Parent parent) {
    constexpr float Size = 78;
    Image& thumb =
        AddImage(parent, Placement::Middle({Size, Size}), Sprite::Round(Size), Style::Faded(Style::TextColor, 0.7f));
    AddImage(thumb, Placement::Fill(-12), Sprite::Line(Size, 3), Style::Accent);
    return thumb.Area();
}

// The distance must exceed the reach of the moving picture plus half its width. For the mouse that
// is 42 + 31 = 73, and the inner edge of an arrow at 122 is at 107.
void AddArrows(Parent parent, float distance) {
    constexpr Vector2 Size{30, 30};
    AddImage(parent, Placement::Middle(Size, {-distance, 0}), Sprite::Symbol("left"), Style::Accent);
    AddImage(parent, Placement::Middle(Size, {distance, 0}), Sprite::Symbol("right"), Style::Accent);
}

Sway& AddSway(Rectangle& area, Vector2 movement, Sway::Kind kind) {
    constexpr float Seconds = 0.6f; // in one direction
    return area.Object().Add<Sway>(movement, kind == Sway::Kind::FadeOut ? 1 : Seconds, kind);
}

// Moves the area to the left end first and then lets it sway by twice the reach, so that it swings
// evenly around its original place: from -42 to 42 for the mouse. The shift must come before
// AddSway, because Sway stores the starting position when it is created.
void AddLookAroundMotion(Rectangle& moved, float reach) {
    moved.placement.position.x -= reach;
    AddSway(moved, {2 * reach, 0}, Sway::Kind::BackAndForth);
}

// The drawing function is a plain pointer, so the lambdas in the table can't capture anything. It
// runs once for each row, when the view is built.
struct Row {
    EGesture gesture;
    InputDevice device;
    void (*draw)(Rectangle& area);
};
using enum EGesture;
using enum InputDevice;
// Each pair of gesture and device may appear only once, or two pictures would be shown on top of
// each other. A pair without a row, such as Strike on a touchscreen, shows nothing.
constexpr Row Rows[] = {{LookAround, Keys,
                         [](Rectangle& area) {
                             AddArrows(area, 122);
                             AddLookAroundMotion(AddMouse(area, false), 42);
                         }},
                        {LookAround, Pad,
                         [](Rectangle& area) {
                             AddArrows(area, 92);
                             AddLookAroundMotion(AddStick(area, "R"), 24);
                         }},
                        {LookAround, Touch,
                         [](Rectangle& area) {
                             AddArrows(area, 190);
                             AddLookAroundMotion(AddThumb(area), 110);
                         }},
                        {Movement, Keys,
                         [](Rectangle& area) {
                             // A key of 52 and a gap of 6 make a step of 58, so the two rows are
                             // at 29 above and below the centre. Only the forward key glows.
                             constexpr float Step = KeySize + 6;
                             AddLetter(area, shell::KeyAction::Forward, {0, Step / 2}, true);
                             AddLetter(area, shell::KeyAction::Left, {-Step, -Step / 2});
                             AddLetter(area, shell::KeyAction::Back, {0, -Step / 2});
                             AddLetter(area, shell::KeyAction::Right, {Step, -Step / 2});
                         }},
                        {Movement, Pad,
                         [](Rectangle& area) {
                             AddSway(AddStick(area, "L"), {0, 24}, Sway::Kind::BackAndForth);
                         }},
                        {Movement, Touch,
                         [](Rectangle& area) {
                             AddSway(AddThumb(area), {0, 130}, Sway::Kind::FadeOut);
                         }},
                        {Strike, Keys, [](Rectangle& area) { AddMouse(area, true); }},
                        {Strike, Pad, [](Rectangle& area) { AddKey(area, "RT", {}, true, 84, 20); }},
                        {SwitchWeapon, Keys, [](Rectangle& area) { AddKey(area, "1", {}, true); }},
                        {SwitchWeapon, Pad, [](Rectangle& area) { AddKey(area, "Y", {}, true, KeySize, KeySize); }},
                        {SwitchWeapon, Touch, [](Rectangle& area) {
                             AddSway(AddThumb(area), {0, -14}, Sway::Kind::BackAndForth);
                         }}};

std::optional<EGesture> GestureOf(ETutorialStep step) {
    switch (step) {
    case ETutorialStep::SwipeRightLeftStep:
        return LookAround;
    case ETutorialStep::MoveStep:
        return Movement;
    case ETutorialStep::KillEnemyWithKatana:
        return Strike; // touchscreens have no hint for this, because attacks are automatic there by default
    case ETutorialStep::ChangeWeaponStep:
        return SwitchWeapon;
    default:
        return {};
    }
}

/// Returns the position of a hint. It is beside the centre of the screen, so that it doesn't cover arrows and enemies.
/// On a touchscreen, it is where the thumb belongs.
Placement PlaceOf(EGesture gesture, InputDevice device) {
    constexpr Vector2 Size{300, 150};
    if (device != Touch) {
        return Placement::Middle(Size, {320, 30});
    }
    // Uses one point for both anchors and the middle as the pivot, so the position is that of the
    // hint's centre, relative to the anchor.
    const auto around = [&](Vector2 anchor, Vector2 position) {
        return Placement{anchor, anchor, {0.5f, 0.5f}, position, Size};
    };
    return gesture == LookAround ? around({0.7f, 0.5f}, {})
           : gesture == Movement ? around({0, 0}, {206, 206})   // around the stick
                                 : around({0.5f, 0}, {92, 54}); // around the HUD panel of the weapon in hand
}

} // namespace

TutorialHudHintsPanelView::TutorialHudHintsPanelView(Rectangle& panel) : APanelView(panel) {
    for (const Row& row : Rows) {
        Rectangle& area = AddRectangle(panel, core::ToText(row.gesture), PlaceOf(row.gesture, row.device));
        row.draw(area);
        area.Object().SetActive(false);
        _pictures.push_back({row.gesture, row.device, area});
    }
}

void TutorialHudHintsPanelView::Show(std::optional<EGesture> gesture, InputDevice device) {
    // An empty gesture equals none of the stored ones, so this loop also hides everything.
    for (const Picture& picture : _pictures) {
        picture.area.Object().SetActive(picture.gesture == gesture && picture.device == device);
    }
}

void TutorialHudHintsPanelPresenter::Subscribe() {
    // Start must not be called twice, so a repeated subscription leaves a running tutorial alone.
    if (!_tutorial.Started()) {
        _tutorial.Start();
    }
}

void TutorialHudHintsPanelPresenter::OnStepChanged(const TutorialStepChangeSignal& signal) {
    // Only stores the gesture. The view may not exist yet, and Update passes the gesture on when
    // it does.
    _gesture = signal.NewStep ? GestureOf(*signal.NewStep) : std::nullopt;
}

void TutorialHudHintsPanelPresenter::Update(float) {
    if (!view) {
        return;
    }
    // The first movement input removes the hint, even if the step goes on. It stays away until a
    // step change sets a gesture again.
    if (_gesture == Movement && !players::IsEmpty(_controls.Move.AsVector2())) {
        _gesture.reset();
    }
    const InputDevice device = _host.Input().Device();
    // The reminder to change weapons takes precedence over the hint for the step, and disappears
    // as soon as the blade is put away.
    const std::optional<EGesture> shown = NeedsPistol() ? SwitchWeapon : _gesture;
    view->Show(shown, device);
    // Sets the glow in both directions on each update, so it also goes out when the gesture or the
    // device changes.
    const auto light = [&](const Image& glow, EGesture gesture) {
        glow.Object().SetActive(device == Touch && shown == gesture);
    };
    if (_touch.view) {
        light(_touch.view->tutorialGlow, Movement);
    }
    if (_bottom.view) {
        light(_bottom.view->tutorialGlow, SwitchWeapon);
    }
}

bool TutorialHudHintsPanelPresenter::NeedsPistol() const {
    const ETutorialStep step = _tutorial.CurrentStep();
    // KeepGoingStep, which lies between these two, is left out: the player only has to walk then,
    // and may hold either weapon.
    return (step == ETutorialStep::ShootingTargetStep || step == ETutorialStep::KillAllEnemiesStep) &&
           _weapons.IsMeleeWeaponEquipped(_localPlayer.EntityId());
}

} // namespace battle
