#pragma once

#include "physics/PhysTransform.h"
#include "platform/scene/SceneObject.h"

namespace physics {

/// Displays a physics transform. Its scene object is active while the transform is.
class PhysView final : public platform::Component {
public:
    void Init(PhysTransform& transform);
    /// Detaches the view from its transform. Init can attach it to another one.
    void Dispose();
    void OnDestroyed() override { Dispose(); }

    physics::PhysTransformID OutsideID() const { return _outsideID; }
    bool IsDisposed() const { return _isDisposed; }

    core::Event<PhysView&> OnDisposed;          // raised once; then all subscribers are removed
    core::Event<PhysView&> OnDrawGizmosRequest; // asks for the transform's physics shape to be drawn

private:
    physics::PhysTransformID _outsideID;
    bool _isDisposed = false;
    core::Lifetime _activation;
};

} // namespace physics
