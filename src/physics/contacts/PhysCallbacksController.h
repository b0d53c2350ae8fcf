#pragma once

#include <memory>
#include <vector>

class btDispatcher;

namespace physics {

class PhysTransform;

/// Finds bodies' contacts with colliders and triggers after each physics step, and notifies the subscribers of the
/// transforms involved.
class PhysCallbacksController {
public:
    explicit PhysCallbacksController(btDispatcher& dispatcher) : _dispatcher(dispatcher) {}

    /// Called by a transform's event provider when it gets its first subscriber. Providers without subscribers are
    /// removed automatically.
    void AddCallbacksProvider(PhysTransform& transform);
    void ApplyCollisions();

private:
    void Collect();
    void RemoveUnsubscribed();

    btDispatcher& _dispatcher;
    std::vector<std::weak_ptr<PhysTransform>> _providers; // in the order they were added
};

} // namespace physics
