#include "physics/PhysRigidbodyObject.h"

namespace physics {

static const btVector3 NoInertia(0, 0, 0);

PhysRigidbodyObject::PhysRigidbodyObject(PhysWorldBullet& world, PhysTransform& transform,
                                         const PhysRigidbodyInfo& info, std::span<const PhysColliderInfo> colliders,
                                         const PhysSceneInfo& scene, core::EntityId id)
    : APhysCollisionObject(PhysObjectKind::Rigidbody, world, transform, colliders, scene, id, false),
      _motionState(StartPose()),
      _body(MakeBody(info.Mass)),
      _mass(info.Mass) {
    SetOverrideGravity(info.UseGravity);
    IsProcessing = true;
    SetEnabled(true);
}

btRigidBody& PhysRigidbodyObject::MakeBody(float mass) {
    SetNative(std::make_unique<btRigidBody>(mass, &_motionState, &CollisionShape().NativeCollisionShape(), NoInertia));
    NativeCollisionObject().setActivationState(DISABLE_DEACTIVATION);
    return static_cast<btRigidBody&>(NativeCollisionObject());
}

void PhysRigidbodyObject::SetOverrideGravity(bool isOverridden) {
    _overrideGravity = isOverridden;
    const int flags = _body.getFlags() & ~BT_DISABLE_WORLD_GRAVITY;
    _body.setFlags(isOverridden ? flags | BT_DISABLE_WORLD_GRAVITY : flags);
}

void PhysRigidbodyObject::SetMass(float mass) {
    SetInternalActive(false);
    _mass = mass;
    _body.setMassProps(mass, NoInertia);
    SetInternalActive(true);
}

void PhysRigidbodyObject::SetKinematic(bool isKinematic) {
    SetInternalActive(false);
    MarkKinematic(isKinematic);
    _body.setMassProps(isKinematic ? 0 : _mass, NoInertia);
    _body.updateInertiaTensor();
    SetInternalActive(true);
}

void PhysRigidbodyObject::ForceActivationState(bool isActive) {
    _body.forceActivationState(isActive ? DISABLE_DEACTIVATION : DISABLE_SIMULATION);
}

void PhysRigidbodyObject::SetNewParams(float mass, float linearDamping, bool isKinematic, bool overrideGravity,
                                       float friction, float rollingFriction, float restitution) {
    SetEnabled(false);
    _body.setDamping(linearDamping, 0);
    _body.setFriction(friction);
    _body.setRollingFriction(rollingFriction);
    _body.setRestitution(restitution);
    MarkKinematic(isKinematic);
    SetMass(isKinematic ? 0 : mass);
    _body.updateInertiaTensor();
    SetOverrideGravity(overrideGravity);
    SetEnabled(true);
}

void PhysRigidbodyObject::MarkKinematic(bool isKinematic) {
    const bool wasKinematic = IsKinematic();
    const int flags = _body.getCollisionFlags() & ~btCollisionObject::CF_KINEMATIC_OBJECT;
    _body.setCollisionFlags(isKinematic ? flags | btCollisionObject::CF_KINEMATIC_OBJECT : flags);
    if (isKinematic || wasKinematic) {
        // Bullet gives kinematic bodies the speed at which they are moved. Reset it, otherwise a released body would
        // keep moving.
        SetLinearVelocity({});
        SetAngularVelocity({});
    }
    OnPlaced();
}

void PhysRigidbodyObject::OnPlaced() {
    if (IsKinematic()) {
        // Bullet reads the pose of kinematic bodies from the motion state in every step.
        _motionState.setWorldTransform(_body.getWorldTransform());
    }
}

} // namespace physics
