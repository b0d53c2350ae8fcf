#pragma once

#include "platform/ui/PointerTarget.h"

// Turns what an interface shows of the world by dragging across it.

namespace platform {

/// Places are pixels from the screen's left edge.
class IDragTarget {
public:
    virtual ~IDragTarget() = default;
    virtual void BeginDrag() = 0;
    virtual void DragRotation(float start, float current) = 0;
    virtual void EndDrag(float start, float current) = 0;
};

/// The part of the screen that takes the drags. Two fingers are no drag.
class DragHandlerComponent : public PointerTarget {
public:
    void Init(IDragTarget& target) { _target = &target; }

    void OnPointerDrag(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;

private:
    bool IsEnabled() const;

    IDragTarget* _target = nullptr; // nothing to turn yet
    float _start = 0;
    bool _isDragging = false;
};

/// Turns its object with the finger, and slowly by itself after that.
class DragTargetBehaviour final : public Component, public IDragTarget {
public:
    void BeginDrag() override;
    void DragRotation(float start, float current) override;
    void EndDrag(float start, float current) override;
    void OnUpdate(float deltaSeconds) override;

    float autoRotationSpeed = 5;    // degrees a second
    float dragRotationPower = 0.5f; // degrees for each pixel

    void Turn(float degrees) { SetYaw(Yaw() + degrees); }

private:
    float Yaw() const;
    void SetYaw(float degrees);

    bool _isTurningItself = true;
    float _startYaw = 0;
    float _direction = 1;
};

} // namespace platform
