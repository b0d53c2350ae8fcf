#pragma once

#include "core/runtime/Event.h"

#include <array>
#include <cstddef>
#include <memory>

namespace physics {

class APhysCollisionObject;
class PhysTransform;

enum class CallbackType { Enter, Stay, Exit };

/// The other side of a contact.
struct PhysCollision {
    std::shared_ptr<PhysTransform> Transform;
    std::shared_ptr<APhysCollisionObject> Rigidbody; // what the transform carries now
    APhysCollisionObject& Collider;
};

/// Tells of the contacts of one transform, once per fixed step: bodies with colliders, and bodies with triggers.
class PhysEventsProviderBullet {
public:
    /// Calls back with a `const PhysCollision&` until the lifetime ends.
    template <class F>
    void SubscribeCollision(core::Lifetime& lifetime, F callback, CallbackType type) {
        _collision[static_cast<size_t>(type)].Subscribe(lifetime, std::move(callback));
    }
    /// Calls back with the own collision object and the other one until the lifetime ends.
    template <class F>
    void SubscribeTrigger(core::Lifetime& lifetime, F callback, CallbackType type) {
        _trigger[static_cast<size_t>(type)].Subscribe(lifetime, std::move(callback));
    }

    /// Nobody is told anything from here on.
    void Dispose() {
        for (size_t type = 0; type < _collision.size(); ++type) {
            _collision[type].Clear();
            _trigger[type].Clear();
        }
    }

private:
    std::array<core::Event<const PhysCollision&>, 3> _collision;
    std::array<core::Event<APhysCollisionObject&, APhysCollisionObject&>, 3> _trigger;
};

} // namespace physics
