/*
 * Feeds the id and all four rows of each transform into one running hash, then the position and
 * linear velocity of its body if it has one. Each step builds on the result so far, so the order
 * in which the world lists its transforms counts too.
 */
#include "physics/StateHash.h"

#include "physics/PhysRigidbodyObject.h"
#include "physics/PhysTransform.h"
#include "physics/PhysWorld.h"

#include <bit>

namespace physics {

uint64_t StateHash(const PhysWorldBullet& world) {
    uint64_t hash = 0xCBF29CE484222325; // FNV-1a, applied to 32-bit values
    const auto add = [&](uint32_t value) { hash = (hash ^ value) * 0x100000001B3; };
    const auto addVector = [&](const btVector3& vector) {
        for (int axis = 0; axis < 3; ++axis) {
            // Hashes the bits, not the number, so 0.0 and -0.0 count as different.
            add(std::bit_cast<uint32_t>(vector[axis]));
        }
    };
    for (const auto& transform : world.Transforms()) {
        add(static_cast<uint32_t>(transform->OutsideID._id));
        for (int row = 0; row < 4; ++row) {
            addVector(transform->Trs().Row(row));
        }
        if (const auto body = transform->Rigidbody()) {
            addVector(body->NativeCollisionObject().getWorldTransform().getOrigin());
            addVector(body->LinearVelocity());
        }
    }
    return hash;
}

} // namespace physics
