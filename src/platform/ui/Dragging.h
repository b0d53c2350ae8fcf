#pragma once

#include "platform/ui/PointerTarget.h"

// Rotates objects in the interface when the player drags across the screen.

namespace platform {

/// Receives drags from a DragHandlerComponent. Positions are in pixels from the left edge of the screen.
class IDragTarget {
public:
    virtual ~IDragTarget() = default;
    virtual void BeginDrag() = 0;
    virtual void DragRotation(float start, float current) = 0;
    virtual void EndDrag(float start, float current) = 0;
};

/// An area of the screen where players can drag to rotate a target. Drags with several fingers are ignored.
class DragHandlerComponent : public PointerTarget {
public:
    void Init(IDragTarget& target) { _target = &target; }

    void OnDisabled() override { _isDragging = false; }
    void OnPointerDrag(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;

private:
    bool IsEnabled() const;

    IDragTarget* _target = nullptr; // null until Init is called
    float _start = 0;
    bool _isDragging = false;
};

/// Rotates its object when the player drags it, and slowly on its own otherwise.
class DragTargetBehaviour final : public Component, public IDragTarget {
public:
    void BeginDrag() override;
    void DragRotation(float start, float current) override;
    void EndDrag(float start, float current) override;
    void OnUpdate(float deltaSeconds) override;

    float autoRotationSpeed = 5;    // degrees per second
    float dragRotationPower = 0.5f; // degrees per pixel

    void Turn(float degrees) { SetYaw(Yaw() + degrees); }

private:
    float Yaw() const;
    void SetYaw(float degrees);

    bool _isTurningItself = true;
    float _startYaw = 0;
    float _direction = 1;
};

} // namespace platform
