#pragma once

#include "core/runtime/Event.h"

#include <array>
#include <cstddef>
#include <memory>
#include <utility>
#include <vector>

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

/// Tells of the contacts of one transform, once per fixed step: bodies with colliders, and bodies with triggers. Who
/// comes first is told `Enter` of all that touches already.
class PhysEventsProviderBullet {
public:
    explicit PhysEventsProviderBullet(PhysTransform& transform) : _transform(transform) {}

    /// Calls back with a `const PhysCollision&` until the lifetime ends.
    template <class F>
    void SubscribeCollision(core::Lifetime& lifetime, F callback, CallbackType type) {
        _collision[static_cast<size_t>(type)].Subscribe(lifetime, std::move(callback));
        Join();
    }
    /// Calls back with the own collision object and the other one until the lifetime ends.
    template <class F>
    void SubscribeTrigger(core::Lifetime& lifetime, F callback, CallbackType type) {
        _trigger[static_cast<size_t>(type)].Subscribe(lifetime, std::move(callback));
        Join();
    }

    /// Tells nobody anything from here on.
    void Dispose();

private:
    friend class PhysCallbacksController;

    /// What touches the own object. Kept alive until its `Exit` has been told.
    struct Contact {
        std::shared_ptr<PhysTransform> transform;
        std::shared_ptr<APhysCollisionObject> object;
        bool isKnown = false;   // `Enter` has been told
        bool isPresent = false; // found in this step
    };

    void Join();
    bool HasSubscribers() const;
    void Record(const std::shared_ptr<APhysCollisionObject>& own, const std::shared_ptr<PhysTransform>& other);
    void Deliver();
    void Forget();
    void Call(Contact contact, CallbackType type);

    PhysTransform& _transform;
    std::array<core::Event<const PhysCollision&>, 3> _collision;
    std::array<core::Event<APhysCollisionObject&, APhysCollisionObject&>, 3> _trigger;
    std::shared_ptr<APhysCollisionObject> _own;
    std::vector<Contact> _contacts; // in the order they came
    bool _isJoined = false;
};

} // namespace physics
