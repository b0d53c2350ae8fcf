#pragma once

#include "physics/PhysTransform.h"
#include "platform/scene/SceneObject.h"

namespace physics {

/// Shows a physics transform: its object is active when the transform is.
class PhysView final : public platform::Component {
public:
    void Init(PhysTransform& transform);
    /// Lets go of the transform. The next Init pairs the view anew.
    void Dispose();
    void OnDestroyed() override { Dispose(); }

    physics::PhysTransformID OutsideID() const { return _outsideID; }
    bool IsDisposed() const { return _isDisposed; }

    core::Event<PhysView&> OnDisposed;          // once; then nobody is subscribed any more
    core::Event<PhysView&> OnDrawGizmosRequest; // draws the transform's physics shape

private:
    physics::PhysTransformID _outsideID;
    bool _isDisposed = false;
    core::Lifetime _activation;
};

} // namespace physics
