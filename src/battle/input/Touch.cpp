/*
 * Handles touches from several fingers at once. A button deals with a touch itself and then passes
 * it through the mediator to the other registered receivers. The priority controller keeps a list
 * of the fingers that are down, and the look area asks it whether a drag may turn the view. Look
 * movement is summed until it is taken, while the move stick keeps its current position until the
 * last finger is lifted.
 */
#include "battle/input/Touch.h"

#include "core/runtime/Tween.h"

#include <cmath>
#include <numbers>

namespace battle {

using platform::PointerEvent;
using platform::Vector2;

void PassThroughMediator::Register(platform::PointerTarget& receiver) {
    // A second entry would deliver each touch twice. The list holds plain pointers, so a receiver
    // must be unregistered before it is destroyed.
    if (std::ranges::find(_receivers, &receiver) == _receivers.end()) {
        _receivers.push_back(&receiver);
    }
}

void PassThroughMediator::OnPointerDown(platform::Control& touched, const PointerEvent& event) {
    // Receivers must not register or unregister during the call, because that would change the
    // list while it is being walked.
    for (platform::PointerTarget* receiver : _receivers) {
        if (receiver != &touched) {
            receiver->OnPointerDown(event);
        }
    }
}

void PassThroughMediator::OnDrag(platform::Control& touched, const PointerEvent& event) {
    for (platform::PointerTarget* receiver : _receivers) {
        if (receiver != &touched) {
            receiver->OnPointerDrag(event);
        }
    }
}

void PassThroughMediator::OnPointerUp(platform::Control& touched, const PointerEvent& event) {
    for (platform::PointerTarget* receiver : _receivers) {
        if (receiver != &touched) {
            receiver->OnPointerUp(event);
        }
    }
}

void PassThroughButton::OnPointerDown(const PointerEvent& event) {
    PressButton::OnPointerDown(event);
    if (mediator) {
        mediator->OnPointerDown(*this, event);
    }
}

void PassThroughButton::OnPointerDrag(const PointerEvent& event) {
    if (mediator) {
        mediator->OnDrag(*this, event);
    }
}

void PassThroughButton::OnPointerUp(const PointerEvent& event) {
    PressButton::OnPointerUp(event);
    if (mediator) {
        mediator->OnPointerUp(*this, event);
    }
}

bool PassThroughButton::OnPointerFound(const PointerEvent& event) {
    // OnPointerDown forwards the touch itself, so only the other branch calls the mediator
    // directly.
    if (isHeld) {
        OnPointerDown(event);
    } else if (mediator) {
        mediator->OnPointerDown(*this, event);
    }
    return true;
}

bool TouchPriorityController::IsPriorityPointer(int id) const {
    if (_pointers.empty()) {
        return true;
    }
    // If finger 1 is on the view, then 2 as well, and 3 taps a button, finger 2 wins. If all are
    // on tap buttons, the oldest one does.
    const auto newest = std::find_if(_pointers.rbegin(), _pointers.rend(), std::mem_fn(&PointerInfo::hasPriority));
    return (newest == _pointers.rend() ? _pointers.front() : *newest).id == id;
}

void TouchPriorityController::OnPointerDown(int id, const platform::SceneObject* object) {
    // Removing the id first keeps one entry per finger and makes a finger that is reported again
    // the newest.
    OnPointerUp(id);
    const bool isTap = object && object->FindInParents<shell::PointerDownButton>();
    _pointers.push_back({id, !isTap});
}

void TouchPriorityController::OnPointerUp(int id) {
    std::erase_if(_pointers, [id](const PointerInfo& pointer) { return pointer.id == id; });
}

void TouchPriorityController::RemoveLifted(const std::vector<PointerEvent>& pointers) {
    std::erase_if(_pointers, [&](const PointerInfo& pointer) {
        return std::ranges::find(pointers, pointer.id, &PointerEvent::id) == pointers.end();
    });
}

void TouchMoveJoystickBehaviour::OnUpdate(float deltaSeconds) {
    constexpr float SpringSeconds = 0.5f;
    _secondsSinceRelease += deltaSeconds;
    if (_touchCount == 0) {
        // The elastic curve overshoots, so the knob swings past the centre before it settles. The
        // limit of 1 keeps it at rest after half a second.
        const float progress =
            core::Eased(core::Ease::OutElastic, std::min(_secondsSinceRelease / SpringSeconds, 1.0f));
        _knob.placement.position = _knobReleasedAt * (1 - progress);
    }
}

void TouchMoveJoystickBehaviour::OnPointerDown(const PointerEvent& event) {
    if (++_touchCount == 1) {
        // The area has to move first, because MoveTo measures the finger's offset from it.
        Area().MoveToScreen(event.position);
        MoveTo(event);
    }
}

void TouchMoveJoystickBehaviour::OnPointerDrag(const PointerEvent& event) {
    MoveTo(event);
}

void TouchMoveJoystickBehaviour::OnPointerUp(const PointerEvent&) {
    // Release may have reset the count while fingers were still down. Below 0, the next touch
    // wouldn't count as the first and the stick wouldn't follow it.
    _touchCount = std::max(_touchCount - 1, 0);
    if (_touchCount == 0) {
        Release();
    }
}

void TouchMoveJoystickBehaviour::MoveTo(const PointerEvent& event) {
    constexpr float MaxStraightAngle = 20; // degrees; inside the stick's circle, smaller angles count as straight ahead
    const Vector2 offset = Area().ToLocal(event.position);
    const float length = offset.Length();
    _sprint = offset * (1 / _radius);
    _angle = length > 0 ? std::acos(offset.y / length) * 180 / std::numbers::pi_v<float> : 0;
    if (length < _radius) {
        _knob.placement.position = offset;
        // With a radius of 140, an offset of (30, 100) is 16.7 degrees off and gives (0, 0.71).
        // Beyond the edge, (60, 200) has the same angle but keeps its sideways part: (0.29, 0.96).
        _output = {_angle < MaxStraightAngle ? 0 : _sprint.x, _sprint.y};
    } else {
        _knob.placement.position = offset * (_radius / length);
        _output = offset * (1 / length);
    }
}

void TouchMoveJoystickBehaviour::Release() {
    _touchCount = 0;
    _output = _sprint = {};
    _angle = 0;
    Area().placement.position = _restPosition;
    _knobReleasedAt = _knob.placement.position;
    _secondsSinceRelease = 0;
}

void TouchMoveJoystickBehaviour::SetScale(float scale) {
    // Starts from the default, so repeated calls don't add up. The scale must be above 0, because
    // MoveTo divides by the radius.
    _radius = DefaultRadius * scale;
    _background.Object().SetLocalScale({scale, scale, 1});
    _knob.Object().SetLocalScale({scale, scale, 1});
}

void TouchLookJoystickBehaviour::OnPointerDrag(const PointerEvent& event) {
    constexpr float Radius = 80; // UI units; a finger movement of this length counts as 1
    if (_priorities.IsPriorityPointer(event.id)) {
        const auto& area = Object().Get<platform::Rectangle>();
        // Converting both points and subtracting them cancels the area's own position. A movement
        // of 40 units adds 0.5.
        const Vector2 movement = area.ToLocal(event.position) - area.ToLocal(event.position - event.move);
        _moved = _moved + movement * (1 / Radius);
    }
}

} // namespace battle
