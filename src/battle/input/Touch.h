#pragma once

#include "core/container/Implements.h"
#include "platform/ui/Build.h"
#include "shell/windows/PressButtons.h"

// Touch controls. They work together: a finger on the fire button can also turn the view.

namespace battle {

/// Forwards touches on a control to all other registered controls.
class PassThroughMediator final : public core::Implements<shell::IPassThroughMediator> {
public:
    void Register(platform::PointerTarget& receiver);
    void Unregister(platform::PointerTarget& receiver) { std::erase(_receivers, &receiver); }

    void OnPointerDown(platform::Control& touched, const platform::PointerEvent& event) override;
    void OnDrag(platform::Control& touched, const platform::PointerEvent& event) override;
    void OnPointerUp(platform::Control& touched, const platform::PointerEvent& event) override;

private:
    std::vector<platform::PointerTarget*> _receivers;
};

/// A button that forwards its touches to other controls.
class PassThroughButton final : public shell::PressButton {
public:
    void OnPointerDown(const platform::PointerEvent& event) override;
    void OnPointerDrag(const platform::PointerEvent& event) override;
    void OnPointerUp(const platform::PointerEvent& event) override;
    bool OnPointerFound(const platform::PointerEvent& event) override;

    shell::IPassThroughMediator* mediator = nullptr; // null if touches aren't forwarded
    /// Whether the button works for as long as it is held. Fingers that were already down when it appeared then press
    /// it; with other buttons, they only turn the view.
    bool isHeld = false;
};

/// Chooses the finger that turns the view: the newest one, not counting fingers on buttons that are only tapped.
class TouchPriorityController {
public:
    void Clear() { _pointers.clear(); }

    bool IsPriorityPointer(int id) const;
    void OnPointerDown(int id, const platform::SceneObject* object);
    void OnPointerUp(int id);
    /// Removes fingers that are no longer down. Some are lifted without an event, e.g. if their button has disappeared.
    void RemoveLifted(const std::vector<platform::PointerEvent>& pointers);

private:
    struct PointerInfo {
        int id;
        bool hasPriority;
    };

    std::vector<PointerInfo> _pointers; // in the order in which they went down
};

/// A stick that moves to where the thumb goes down. Lengths are in UI units.
class TouchMoveJoystickBehaviour final : public platform::PointerTarget {
public:
    static constexpr float DefaultRadius = 140;

    TouchMoveJoystickBehaviour(platform::Rectangle& background, platform::Rectangle& knob)
        : _background(background), _knob(knob), _restPosition(Area().placement.position) {}

    void OnDisabled() override { Release(); }
    void OnUpdate(float deltaSeconds) override;
    void OnPointerDown(const platform::PointerEvent& event) override;
    void OnPointerDrag(const platform::PointerEvent& event) override;
    void OnPointerUp(const platform::PointerEvent& event) override;
    bool OnPointerFound(const platform::PointerEvent& event) override {
        OnPointerDown(event);
        return true;
    }

    void SetScale(float scale);
    /// Resets the stick, as if no finger were on it.
    void Release();

    /// The stick's position, right and forward; its length is 1 at the edge.
    platform::Vector2 Output() const { return _touchCount > 0 ? _output : platform::Vector2(); }
    int TouchCount() const { return _touchCount; }
    /// Degrees from straight ahead, to either side.
    float CurrentAngleStick() const { return _angle; }
    /// The distance of the finger from the centre, in radii. It is more than 1 beyond the edge.
    float LengthVectorSprint() const { return _sprint.Length(); }

private:
    platform::Rectangle& Area() const { return Object().Get<platform::Rectangle>(); }
    void MoveTo(const platform::PointerEvent& event);

    platform::Rectangle& _background;
    platform::Rectangle& _knob;
    const platform::Vector2 _restPosition; // position while nobody touches the stick
    float _radius = DefaultRadius;
    int _touchCount = 0;
    platform::Vector2 _output;
    platform::Vector2 _sprint;
    float _angle = 0;
    float _secondsSinceRelease = 1; // starts at 1, so that the stick is at rest before its first use
    platform::Vector2 _knobReleasedAt;
};

/// The area on which a finger turns the view.
class TouchLookJoystickBehaviour final : public platform::PointerTarget {
public:
    explicit TouchLookJoystickBehaviour(TouchPriorityController& priorities) : _priorities(priorities) {}

    void OnDisabled() override { _moved = {}; }
    void OnPointerDown(const platform::PointerEvent& event) override {
        _priorities.OnPointerDown(event.id, event.object.Get());
    }
    void OnPointerDrag(const platform::PointerEvent& event) override;
    void OnPointerUp(const platform::PointerEvent& event) override { _priorities.OnPointerUp(event.id); }
    bool OnPointerFound(const platform::PointerEvent& event) override {
        OnPointerDown(event);
        return true;
    }

    /// Returns how far the finger has moved since the last call; 1 stands for 80 UI units.
    platform::Vector2 Take() { return std::exchange(_moved, {}); }

private:
    TouchPriorityController& _priorities;
    platform::Vector2 _moved;
};

} // namespace battle
