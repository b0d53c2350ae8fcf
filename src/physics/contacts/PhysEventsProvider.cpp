/*
 * Turns the contacts found in a physics step into Enter, Stay and Exit events for one transform.
 * Join registers the transform once with the world's callbacks controller. In each step, Record
 * marks the touching objects as present, and Deliver then compares these marks with what it
 * reported before, so all Record calls of a step must precede Deliver.
 */
#include "physics/contacts/PhysEventsProvider.h"

#include "physics/PhysCollisionObject.h"
#include "physics/PhysTransform.h"
#include "physics/PhysWorld.h"

#include <algorithm>

namespace physics {

void PhysEventsProviderBullet::Join() {
    if (!_isJoined && !_transform.IsDisposed()) {
        _isJoined = true;
        _transform.World().Callbacks().AddCallbacksProvider(_transform);
    }
}

bool PhysEventsProviderBullet::HasSubscribers() const {
    const auto hasSubscribers = [](const auto& event) { return !event.IsEmpty(); };
    return std::ranges::any_of(_trigger, hasSubscribers) || std::ranges::any_of(_collision, hasSubscribers);
}

void PhysEventsProviderBullet::Dispose() {
    for (size_t type = 0; type < _collision.size(); ++type) {
        _collision[type].Clear();
        _trigger[type].Clear();
    }
    Forget();
}

void PhysEventsProviderBullet::Forget() {
    _contacts.clear();
    _own = nullptr;
}

void PhysEventsProviderBullet::Record(const std::shared_ptr<APhysCollisionObject>& own,
                                      const std::shared_ptr<PhysTransform>& other) {
    // Contacts belong to one collision object. If the transform now has another, they are dropped
    // without Exit, and objects that still touch start again with Enter.
    if (_own != own) {
        _own = own;
        _contacts.clear();
    }
    const auto& object = other->CollisionObject();
    const auto known = std::ranges::find(_contacts, object, &Contact::object);
    if (known == _contacts.end()) {
        _contacts.push_back({.transform = other, .object = object, .isPresent = true});
    } else {
        known->isPresent = true;
    }
}

void PhysEventsProviderBullet::Deliver() {
    // Any callback may dispose this transform, which empties _contacts and so ends the loops.
    for (size_t i = 0; i < _contacts.size(); ++i) {
        if (_contacts[i].isPresent) {
            // A contact recorded in three steps and missing in the fourth gives Enter, Stay, Stay,
            // Exit.
            const bool wasReported = std::exchange(_contacts[i].isReported, true);
            Call(_contacts[i], wasReported ? CallbackType::Stay : CallbackType::Enter);
        }
    }
    for (size_t i = 0; i < _contacts.size();) {
        if (std::exchange(_contacts[i].isPresent, false)) {
            ++i;
            continue;
        }
        // Taken out of the list before the call, because the callback may empty the list.
        Contact ended = std::move(_contacts[i]);
        _contacts.erase(_contacts.begin() + static_cast<std::ptrdiff_t>(i));
        Call(std::move(ended), CallbackType::Exit);
    }
}

void PhysEventsProviderBullet::Call(Contact contact, CallbackType type) {
    // Keeps the object alive during the callback, which may reset _own through Dispose.
    const auto own = _own;
    if (own->IsDisposed()) {
        _contacts.clear();
    } else if (own->IsTrigger() || contact.object->IsTrigger()) {
        _trigger[static_cast<size_t>(type)](*own, *contact.object);
    } else {
        _collision[static_cast<size_t>(type)](
            {contact.transform, contact.transform->CollisionObject(), *contact.object});
    }
}

} // namespace physics
