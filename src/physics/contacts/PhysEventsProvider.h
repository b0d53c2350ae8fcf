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

/// The other object in a contact.
struct PhysCollision {
    std::shared_ptr<PhysTransform> Transform;
    std::shared_ptr<APhysCollisionObject> Rigidbody; // the current collision object of `Transform`, of any kind
    APhysCollisionObject& Collider;
};

/// Reports the contacts of one transform, once per physics step: between bodies and colliders, and between bodies and
/// triggers. The first subscriber receives `Enter` even for contacts that already exist.
class PhysEventsProviderBullet {
public:
    explicit PhysEventsProviderBullet(PhysTransform& transform) : _transform(transform) {}

    /// Calls back with a `const PhysCollision&` until the lifetime ends.
    template <class F>
    void SubscribeCollision(core::Lifetime& lifetime, F callback, CallbackType type) {
        _collision[static_cast<size_t>(type)].Subscribe(lifetime, std::move(callback));
        Join();
    }
    /// Calls `callback` for each trigger event of this type until the lifetime ends. Passes this transform's collision
    /// object and the other one.
    template <class F>
    void SubscribeTrigger(core::Lifetime& lifetime, F callback, CallbackType type) {
        _trigger[static_cast<size_t>(type)].Subscribe(lifetime, std::move(callback));
        Join();
    }

    /// Removes all subscribers and contacts.
    void Dispose();

private:
    friend class PhysCallbacksController;

    /// An object that touches this transform's collision object. Kept alive until `Exit` has been reported.
    struct Contact {
        std::shared_ptr<PhysTransform> transform;
        std::shared_ptr<APhysCollisionObject> object;
        bool isReported = false; // `Enter` has been reported
        bool isPresent = false;  // found in the current step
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
    std::vector<Contact> _contacts; // the oldest first
    bool _isJoined = false;
};

} // namespace physics
