/*
 * Ties a Bullet collision object to the transform of an entity, and keeps track of whether it is
 * in the physics world. The base class calculates the shape and the collision filter first; the
 * derived constructor then creates the native object, places it and enables it, in this order.
 * Every entry into the world and every removal goes through SetInternalActive, which compares the
 * wanted state with _isInWorld, so that repeated calls have no effect. Dispose is final: the
 * object can't be enabled again afterwards.
 */
#include "physics/PhysCollisionObject.h"

#include "core/Errors.h"
#include "physics/BodyLimb.h"
#include "physics/PhysMat.h"
#include "physics/PhysTransform.h"
#include "physics/PhysWorld.h"

#include <BulletCollision/CollisionDispatch/btGhostObject.h>

namespace physics {

static_assert(sizeof(btScalar) == sizeof(float), "The physics is only reproducible in single precision.");

// Returns the bit mask of the layers that this layer collides with. Throws if the settings have no
// row for it.
static int CollisionRow(const IPhysSettings& settings, int layer) {
    const std::vector<int32_t>& rows = settings.Layers();
    if (layer < 0 || static_cast<size_t>(layer) >= rows.size()) {
        throw core::ArgumentOutOfRangeError("No collision row for layer " + std::to_string(layer), "layer");
    }
    return rows[static_cast<size_t>(layer)];
}

// The transform must already be owned by a shared pointer, or the weak one stays empty. Layer 3
// gives the group 1 << 3 = 8; with a row of 15 and ignoreSelfLayer, the mask becomes 15 & ~8 = 7.
// The mask is calculated from _filterGroup, so that member must be initialised first.
APhysCollisionObject::APhysCollisionObject(PhysObjectKind kind, PhysWorldBullet& world, PhysTransform& transform,
                                           std::span<const PhysColliderInfo> colliders, const PhysSceneInfo& scene,
                                           core::EntityId id, bool ignoreSelfLayer)
    : Kind(kind),
      Id(id),
      _world(world),
      _transform(transform.weak_from_this()),
      _outsideID(transform.OutsideID),
      _shape(MakeShape(colliders, scene, transform.Scale())),
      _filterGroup(static_cast<int>(1u << (transform.Layer & 31))),
      _filterMask(CollisionRow(world.PhysSettings(), transform.Layer) & ~(ignoreSelfLayer ? _filterGroup : 0)) {
    // The first collider decides the material of the whole object, so the list needs at least one
    // entry.
    _physMatName = colliders.front().PhysMatName;
}

APhysCollisionObject::~APhysCollisionObject() {
    // The world only has a plain pointer to the native object, so it must be removed before that
    // is destroyed.
    SetInternalActive(false);
}

void APhysCollisionObject::SetEnabled(bool isEnabled) {
    if (isEnabled != _isEnabled && !_isDisposed) {
        // Set first, because SetInternalActive reads it.
        _isEnabled = isEnabled;
        SetInternalActive(isEnabled);
    }
}

void APhysCollisionObject::SetInternalActive(bool isActive) {
    // A disabled object never enters the world, whatever the caller asks for.
    const bool isWanted = isActive && _isEnabled;
    if (isWanted == _isInWorld) {
        return;
    }
    btDiscreteDynamicsWorld& world = _world.NativeWorld();
    // Null for a ghost object. Bullet keeps rigid bodies in a list of their own, so they must be
    // added and removed by their own methods.
    btRigidBody* body = btRigidBody::upcast(_native.get());
    if (isWanted && body) {
        world.addRigidBody(body, _filterGroup, _filterMask);
    } else if (isWanted) {
        world.addCollisionObject(_native.get(), _filterGroup, _filterMask);
    } else if (body) {
        world.removeRigidBody(body);
    } else {
        world.removeCollisionObject(_native.get());
    }
    _isInWorld = isWanted;
}

void APhysCollisionObject::SetMaterial(const PhysMatBullet& material) {
    material.AssignParams(*_native);
}

void APhysCollisionObject::SetTrs(const core::Vector3& position, const core::Quaternion& rotation) {
    // The native object sits at the centre of its shape, which is Offset away from the transform's
    // position.
    const btTransform pose(rotation, position + _shape->Offset);
    _native->setWorldTransform(pose);
    if (!_native->isKinematicObject()) {
        // Bullet extends an object's bounds from its current pose to a second one, the interpolated pose. If that
        // stayed behind, the object would keep contacts with everything in between. Kinematic bodies have no such
        // bounds, and their second pose must stay behind: from the difference, Bullet calculates the speed at which
        // they carry other objects.
        _native->setInterpolationWorldTransform(pose);
    }
    OnPlaced();
    if (_isInWorld) {
        // Queries test the bounds first, and Bullet otherwise updates those only when it steps.
        _world.NativeWorld().updateSingleAabb(_native.get());
    }
}

void APhysCollisionObject::Move(const core::Vector3& step) {
    // SetTrs adds the offset again, so it is taken off here. With a centre at 5, an offset of 2
    // and a step of 1, SetTrs gets 4 and places the centre at 6.
    SetTrs(Center() - _shape->Offset + step, _native->getWorldTransform().getRotation());
}

void APhysCollisionObject::IgnoreOwnLayer() {
    if ((_filterMask & _filterGroup) != 0) {
        const bool wasInWorld = _isInWorld;
        SetInternalActive(false); // the world only reads the mask when an object is added
        _filterMask &= ~_filterGroup;
        SetInternalActive(wasInWorld);
    }
}

void APhysCollisionObject::Dispose() {
    if (_isDisposed) {
        return;
    }
    // Must come before _isDisposed is set, because SetEnabled ignores disposed objects.
    SetEnabled(false);
    // Set before the event, so that a handler that calls Dispose again returns at once.
    _isDisposed = true;
    const auto transform = Transform();
    // Keeps this object alive until the end of the call.
    const auto self = transform ? transform->CollisionObject() : nullptr;
    OnDisposed(*this);
    if (transform) {
        transform->Forget(*this);
    }
}

// Must be called only once per object, because it replaces the shape's offset by the rotated one.
btTransform APhysCollisionObject::StartPose() {
    const auto transform = Transform();
    btTransform pose(transform->Rotation());
    // The pose has no origin yet, so this only rotates. An offset of (1, 0, 0) under a quarter
    // turn about the y axis becomes (0, 0, -1).
    _shape->Offset = pose * _shape->Offset;
    pose.setOrigin(transform->Position() + _shape->Offset);
    return pose;
}

void APhysCollisionObject::SetNative(std::unique_ptr<btCollisionObject> native) {
    _native = std::move(native);
    // Leads from a native object that Bullet reports back to this one.
    _native->setUserPointer(this);
}

PhysCollisionObject::PhysCollisionObject(PhysWorldBullet& world, PhysTransform& transform,
                                         std::span<const PhysColliderInfo> colliders, const PhysSceneInfo& scene,
                                         core::EntityId id)
    : APhysCollisionObject(!colliders.empty() && colliders.front().IsTrigger ? PhysObjectKind::Trigger
                                                                             : PhysObjectKind::Collider,
                           world, transform, colliders, scene, id, true) {
    btCollisionShape& shape = CollisionShape().NativeCollisionShape();
    if (IsTrigger()) {
        auto ghost = std::make_unique<btGhostObject>();
        ghost->setCollisionShape(&shape);
        ghost->setCollisionFlags(ghost->getCollisionFlags() | btCollisionObject::CF_NO_CONTACT_RESPONSE);
        SetNative(std::move(ghost));
    } else {
        // Without a motion state, Bullet keeps the pose that SetTrs gives this kinematic body.
        auto body = std::make_unique<btRigidBody>(0.0f, nullptr, &shape);
        body->setCollisionFlags(body->getCollisionFlags() | btCollisionObject::CF_KINEMATIC_OBJECT);
        SetNative(std::move(body));
    }
    // A negative number means that the collider belongs to no limb.
    if (const int limb = colliders.front().EBodyLimb; limb >= 0) {
        transform.AddComponent(BodyLimbBehaviourPlain{static_cast<EBodyLimb>(limb)});
    }
    IsProcessing = !transform.IsStatic;
    // Doesn't use SetTrs, which would add the offset a second time. The pose is set before the
    // object is enabled, so that it enters the world in the right place.
    NativeCollisionObject().setWorldTransform(StartPose());
    SetEnabled(true);
}

} // namespace physics
