/*
 * Switches a scene object on and off with its physics transform. Init ends the previous
 * subscription before making a new one, and repeated Dispose calls raise OnDisposed once.
 */
#include "physics/binding/PhysView.h"

namespace physics {

void PhysView::Init(PhysTransform& transform) {
    _activation.End();
    _isDisposed = false;
    _outsideID = transform.OutsideID;
    transform.OnActivationChanged.Subscribe(_activation,
                                            [this](PhysTransform&, bool isActive) { Object().SetActive(isActive); });
}

void PhysView::Dispose() {
    if (!_isDisposed) {
        _isDisposed = true;
        _activation.End();
        OnDisposed(*this);
        OnDisposed.Clear();
    }
}

} // namespace physics
