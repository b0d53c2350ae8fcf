/*
 * Turns pointer events and key steps into clicks, toggle states and slider values. Controls show
 * their state by changing the light, dimming and placement of rectangles, which the canvas picks
 * up when it lays out and paints. Toggle and Slider build on the press counting in Control, so an
 * override has to call the base method as well.
 */
#include "platform/ui/Control.h"

#include "platform/ui/Style.h"

namespace platform {

namespace {

constexpr float HoverLight = 0.14f;
constexpr float PressLight = -0.22f;
constexpr float DisabledDimming = 0.6f;

void Approach(float& value, float goal, float step) {
    value = value < goal ? std::min(value + step, goal) : std::max(value - step, goal);
}

} // namespace

void Control::OnUpdate(float deltaSeconds) {
    Rectangle& area = Area();
    const bool canBeUsed = CanBeUsed();
    const float light = !canBeUsed ? 0 : IsPressed() ? PressLight : _isHovered ? HoverLight : 0;
    const float share = deltaSeconds / Style::FadeSeconds;
    // The whole way from pressed to hovered, 0.36, takes FadeSeconds. Hovering alone covers 0.14
    // of that and takes about 39% of the time.
    Approach(area.light, light, share * (HoverLight - PressLight));
    Approach(area.dimming, canBeUsed ? 0 : DisabledDimming, share * DisabledDimming);
}

void Control::OnDisabled() {
    // A release may not arrive any more, and a leftover press would keep the next one from
    // counting as the last.
    _presses = 0;
    _isHovered = false;
    Area().light = 0;
}

void Control::OnPointerDown(const PointerEvent&) {
    ++_presses;
}

void Control::OnPointerUp(const PointerEvent& event) {
    // With two pointers down, only the second release can click. A release without a counted press
    // does nothing.
    const bool isLast = _presses == 1;
    _presses = std::max(0, _presses - 1);
    if (isLast && CanBeUsed() && IsUnder(event)) {
        OnClicked();
    }
}

void Toggle::SetOn(bool isOn) {
    if (isOn == _isOn) {
        return;
    }
    _isOn = isOn;
    Show();
    // The others are switched off first, so their OnChanged comes before this one's. Switching off
    // skips this block, which ends the recursion.
    if (const SceneObject* group = isOn ? Group() : nullptr) {
        for (Toggle* other : group->FindAllInChildren<Toggle>()) {
            if (other != this && other->Object().Parent() == group) {
                other->SetOn(false);
            }
        }
    }
    OnChanged(isOn);
}

void Toggle::OnClicked() {
    // In a group, a click can't switch off the toggle that is on; SetOn still can.
    if (!_isOn || !Group()) {
        SetOn(!_isOn);
    }
}

const SceneObject* Toggle::Group() const {
    const SceneObject* parent = Object().Parent();
    return parent && parent->Find<ToggleGroup>() ? parent : nullptr;
}

void Toggle::Show() {
    if (whenOn) {
        whenOn->SetActive(_isOn);
    }
    if (whenOff) {
        whenOff->SetActive(!_isOn);
    }
}

void Slider::OnUpdate(float deltaSeconds) {
    Control::OnUpdate(deltaSeconds);
    // An empty range counts as 0 instead of dividing by zero.
    const float share = max > min ? (_value - min) / (max - min) : 0;
    if (filled) {
        filled->placement.anchorMax.x = share;
    }
    if (knob) {
        knob->placement.anchorMin.x = knob->placement.anchorMax.x = share;
    }
}

void Slider::OnPointerDown(const PointerEvent& event) {
    Control::OnPointerDown(event);
    OnPointerDrag(event);
}

void Slider::OnPointerDrag(const PointerEvent& event) {
    if (CanBeUsed()) {
        // The track can be narrower than the control, so the share is measured on it to keep the
        // knob under the pointer.
        const Rectangle* track =
            filled && filled->Object().Parent() ? filled->Object().Parent()->Find<Rectangle>() : &Area();
        const Box& box = track->LocalBox();
        const float share = (track->ToLocal(event.position).x - box.min.x) / std::max(box.Size().x, 1.0f);
        SetValue(min + std::clamp(share, 0.0f, 1.0f) * (max - min));
    }
}

bool Slider::OnStep(Vector2 direction) {
    SetValue(_value + direction.x * KeyStep());
    return direction.x != 0;
}

void Slider::SetValue(float value) {
    if (step > 0) {
        // Steps count from min: with min 1 and step 2, 4.2 becomes 5. The limit is applied
        // afterwards, so max can be reached even if it lies between two steps.
        value = min + std::round((value - min) / step) * step;
    }
    value = std::clamp(value, min, std::max(min, max));
    if (value != _value) {
        _value = value;
        OnChanged(value);
    }
}

} // namespace platform
