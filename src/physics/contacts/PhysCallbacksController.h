#pragma once

#include <memory>
#include <vector>

class btDispatcher;

namespace physics {

class PhysTransform;

/// Finds out after each fixed step who touches whom, and has the transforms tell those who asked.
class PhysCallbacksController {
public:
    explicit PhysCallbacksController(btDispatcher& dispatcher) : _dispatcher(dispatcher) {}

    /// Called by a transform's event provider when it gets its first subscriber; it leaves by itself.
    void AddCallbacksProvider(PhysTransform& transform);
    void ApplyCollisions();

private:
    void Collect();
    void RemoveUnheard();

    btDispatcher& _dispatcher;
    std::vector<std::weak_ptr<PhysTransform>> _providers; // in the order they joined
};

} // namespace physics
