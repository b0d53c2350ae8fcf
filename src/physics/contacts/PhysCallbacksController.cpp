/*
 * Reports contacts between bodies and colliders or triggers to the transforms that have
 * subscribers. ApplyCollisions first drops providers that nobody listens to, then records the
 * contacts from Bullet's manifolds, and only then delivers them. Subscribers therefore run after
 * the manifolds have been read, and can add providers during the delivery.
 */
#include "physics/contacts/PhysCallbacksController.h"

#include "core/logging/Logger.h"
#include "physics/PhysCollisionObject.h"
#include "physics/PhysTransform.h"
#include "physics/contacts/PhysEventsProvider.h"

#include <btBulletCollisionCommon.h>
#include <tuple>

namespace physics {

/// Whether the objects' bounds overlap. Bullet keeps the contact a little longer: until it has checked all others, and
/// as long as nothing moves.
static bool DoBoundsOverlap(const btCollisionObject& first, const btCollisionObject& second) {
    const btBroadphaseProxy& one = *first.getBroadphaseHandle();
    const btBroadphaseProxy& other = *second.getBroadphaseHandle();
    return TestAabbAgainstAabb2(one.m_aabbMin, one.m_aabbMax, other.m_aabbMin, other.m_aabbMax);
}

void PhysCallbacksController::AddCallbacksProvider(PhysTransform& transform) {
    // Held weakly, so being listed doesn't keep a transform alive.
    _providers.push_back(transform.weak_from_this());
}

void PhysCallbacksController::ApplyCollisions() {
    RemoveUnsubscribed();
    if (_providers.empty()) {
        return;
    }
    Collect();
    try {
        // Providers added during the delivery have nothing to report before the next step.
        const size_t count = _providers.size();
        // Goes by index, because an added provider can make the vector reallocate. Each transform
        // is locked in turn, since an earlier delivery may have destroyed it.
        for (size_t i = 0; i < count; ++i) {
            if (const auto transform = _providers[i].lock()) {
                transform->EventsProvider().Deliver();
            }
        }
    } catch (const std::exception& error) {
        core::Logger::LogError("Collection _physEventsProviders Exception {0}", error.what());
        // Providers after the failing one get no delivery in this call.
        throw;
    }
}

void PhysCallbacksController::RemoveUnsubscribed() {
    std::erase_if(_providers, [](const std::weak_ptr<PhysTransform>& provider) {
        const auto transform = provider.lock();
        if (!transform) {
            return true;
        }
        PhysEventsProviderBullet& events = transform->EventsProvider();
        if (events.HasSubscribers()) {
            return false;
        }
        events.Forget();
        // Collect checks this flag, so a provider that has left the list records nothing.
        events._isJoined = false;
        return true;
    });
}

void PhysCallbacksController::Collect() {
    for (int i = 0; i < _dispatcher.getNumManifolds(); ++i) {
        const btPersistentManifold& manifold = *_dispatcher.getManifoldByIndexInternal(i);
        const auto* first = APhysCollisionObject::Of(manifold.getBody0());
        const auto* second = APhysCollisionObject::Of(manifold.getBody1());
        if (!first || !second || !first->IsProcessing || !second->IsProcessing) {
            continue;
        }
        const bool isFirstBody = first->Kind == PhysObjectKind::Rigidbody;
        const bool isSecondBody = second->Kind == PhysObjectKind::Rigidbody;
        // Equal values mean two bodies or no body at all.
        if (isFirstBody == isSecondBody) {
            continue; // only contacts between a body and a collider or trigger raise events
        }
        const auto one = first->Transform();
        const auto other = second->Transform();
        if (!one || !other || !DoBoundsOverlap(*manifold.getBody0(), *manifold.getBody1())) {
            continue;
        }
        // Runs once for each side, so that each records the other as its opposite. A side without
        // a joined provider is skipped.
        for (const auto& [own, opposite] : {std::tie(one, other), std::tie(other, one)}) {
            PhysEventsProviderBullet* events = own->FindEventsProvider();
            if (events && events->_isJoined) {
                events->Record(own->CollisionObject(), opposite);
            }
        }
    }
}

} // namespace physics
