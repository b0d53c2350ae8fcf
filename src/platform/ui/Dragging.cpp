/*
 * Turns horizontal pointer movement into rotation. The handler keeps the x where a drag began and
 * passes it on with the current x, so the target works out each angle from the yaw at the start
 * instead of adding up small moves. After the drag, the target turns by itself again.
 */
#include "platform/ui/Dragging.h"

#include "core/math/QuaternionUtility.h"
#include "platform/ui/Interface.h"

namespace platform {

bool DragHandlerComponent::IsEnabled() const {
    return _target && Object().FindInParents<Canvas>()->Owner().Pointers().size() < 2;
}

void DragHandlerComponent::OnPointerDrag(const PointerEvent& event) {
    if (!IsEnabled()) {
        return;
    }
    if (!_isDragging) {
        _isDragging = true;
        // The first event already contains a move. With x at 110 and a move of 10, the drag starts
        // at 100.
        _start = event.position.x - event.move.x;
        _target->BeginDrag();
    }
    _target->DragRotation(_start, event.position.x);
}

void DragHandlerComponent::OnPointerUp(const PointerEvent& event) {
    if (std::exchange(_isDragging, false)) {
        _target->EndDrag(_start, event.position.x);
    }
}

float DragTargetBehaviour::Yaw() const {
    return core::QuaternionUtility::GetYawPitchRollDeg(Object().Rotation()).y();
}

void DragTargetBehaviour::SetYaw(float degrees) {
    core::Vector3 angles = core::QuaternionUtility::GetYawPitchRollDeg(Object().Rotation());
    angles.setY(degrees);
    Object().SetRotation(core::QuaternionUtility::RotationYawPitchRollDeg(angles));
}

void DragTargetBehaviour::BeginDrag() {
    _isTurningItself = false;
    _startYaw = Yaw();
}

void DragTargetBehaviour::DragRotation(float start, float current) {
    SetYaw(_startYaw + (start - current) * dragRotationPower);
}

void DragTargetBehaviour::EndDrag(float start, float current) {
    _isTurningItself = true;
    // Dragging right lowers the yaw, and 1 makes OnUpdate lower it further, so the object keeps
    // turning the way it was dragged.
    _direction = current < start ? -1 : 1;
}

void DragTargetBehaviour::OnUpdate(float deltaSeconds) {
    if (_isTurningItself) {
        SetYaw(Yaw() - autoRotationSpeed * deltaSeconds * _direction);
    }
}

} // namespace platform
