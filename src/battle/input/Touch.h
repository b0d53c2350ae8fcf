#pragma once

#include "core/container/Implements.h"
#include "platform/ui/Build.h"
#include "shell/windows/PressButtons.h"

// What fingers steer by. Several of them work together: one that holds the trigger can turn the view as well.

namespace battle {

/// Tells all that are registered what a finger does on a control that lies in their way.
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

/// A press button that lets the finger on it reach others, too.
class PassThroughButton final : public shell::PressButton {
public:
    void OnPointerDown(const platform::PointerEvent& event) override;
    void OnPointerDrag(const platform::PointerEvent& event) override;
    void OnPointerUp(const platform::PointerEvent& event) override;

    shell::IPassThroughMediator* mediator = nullptr; // absent when its finger is to do nothing else
};

/// Chooses the finger that turns the view: the newest, unless it went down on something that one only taps.
class TouchPriorityController {
public:
    /// Begins with the fingers that are down already, which go behind all new ones.
    void Init(const std::vector<platform::PointerEvent>& pointers);
    void Clear() { _pointers.clear(); }

    bool IsPriorityPointer(int id) const;
    void OnPointerDown(int id, const platform::SceneObject* object);
    void OnPointerUp(int id);
    /// Some fingers are lifted where nobody hears of it, as on a button that has gone.
    void Keep(const std::vector<platform::PointerEvent>& pointers);

private:
    struct PointerInfo {
        int id;
        bool hasPriority;
    };

    std::vector<PointerInfo> _pointers; // in the order in which they went down
};

/// The stick that comes to where the thumb goes down. Lengths are units of the interface.
class TouchMoveJoystickBehaviour final : public platform::PointerTarget {
public:
    static constexpr float DefaultRadius = 140;

    TouchMoveJoystickBehaviour(platform::Rectangle& background, platform::Rectangle& knob)
        : _background(background), _knob(knob), _rest(Area().place.position) {}

    void OnDisabled() override { Release(); }
    void OnUpdate(float deltaSeconds) override;
    void OnPointerDown(const platform::PointerEvent& event) override;
    void OnPointerDrag(const platform::PointerEvent& event) override;
    void OnPointerUp(const platform::PointerEvent& event) override;

    void SetScale(float scale);
    /// Lets go of the stick, as if no finger were on it.
    void Release();

    /// The stick's way to the right and ahead; its length is 1 at the edge.
    platform::Vector2 Output() const { return _touchCount > 0 ? _output : platform::Vector2(); }
    int TouchCount() const { return _touchCount; }
    /// Degrees from straight ahead, to either side.
    float CurrentAngleStick() const { return _angle; }
    /// How far the finger has gone: more than 1 beyond the edge.
    float LengthVectorSprint() const { return _sprint.Length(); }

private:
    platform::Rectangle& Area() const { return Object().Get<platform::Rectangle>(); }
    void MoveTo(const platform::PointerEvent& event);

    platform::Rectangle& _background;
    platform::Rectangle& _knob;
    const platform::Vector2 _rest; // where it lies when nobody touches it
    float _radius = DefaultRadius;
    int _touchCount = 0;
    platform::Vector2 _output;
    platform::Vector2 _sprint;
    float _angle = 0;
    float _secondsFree = 1; // since it was let go
    platform::Vector2 _knobLeft;
};

/// The area on which a finger turns the view.
class TouchLookJoystickBehaviour final : public platform::PointerTarget {
public:
    explicit TouchLookJoystickBehaviour(TouchPriorityController& priorities) : _priorities(priorities) {}

    void OnDisabled() override { _moved = {}; }
    void OnPointerDown(const platform::PointerEvent& event) override {
        _priorities.OnPointerDown(event.id, event.object);
    }
    void OnPointerDrag(const platform::PointerEvent& event) override;
    void OnPointerUp(const platform::PointerEvent& event) override { _priorities.OnPointerUp(event.id); }

    /// How far the finger has gone since the last call, in radii.
    platform::Vector2 Take() { return std::exchange(_moved, {}); }

private:
    TouchPriorityController& _priorities;
    platform::Vector2 _moved;
};

} // namespace battle
