#pragma once

#include "physics/PhysCollisionObject.h"

namespace physics {

/// A simulated body. It never goes to sleep, and only rotates when its transform does.
class PhysRigidbodyObject final : public APhysCollisionObject {
public:
    PhysRigidbodyObject(PhysWorldBullet& world, PhysTransform& transform, const PhysRigidbodyInfo& info,
                        std::span<const PhysColliderInfo> colliders, const PhysSceneInfo& scene, core::EntityId id);

    core::Vector3 LinearVelocity() const { return _body.getLinearVelocity(); }
    void SetLinearVelocity(const core::Vector3& velocity) { _body.setLinearVelocity(velocity); }
    void SetAngularVelocity(const core::Vector3& velocity) { _body.setAngularVelocity(velocity); }

    /// If true, the world's gravity doesn't affect the body; only its own `Gravity` does.
    bool OverrideGravity() const { return _overrideGravity; }
    void SetOverrideGravity(bool isOverridden);
    core::Vector3 Gravity() const { return _body.getGravity(); }
    void SetGravity(const core::Vector3& gravity) { _body.setGravity(gravity); }

    float LinearDamping() const { return _body.getLinearDamping(); }
    float AngularDamping() const { return _body.getAngularDamping(); }
    void SetAngularDamping(float damping) { _body.setDamping(_body.getLinearDamping(), damping); }
    float Restitution() const { return _body.getRestitution(); }
    void SetRestitution(float restitution) { _body.setRestitution(restitution); }
    float Friction() const { return _body.getFriction(); }
    void SetFriction(float friction) { _body.setFriction(friction); }

    /// A mass of 0 makes the body immovable.
    float Mass() const { return _mass; }
    void SetMass(float mass);
    /// A kinematic body only moves when its transform does.
    bool IsKinematic() const { return _body.isKinematicObject(); }
    void SetKinematic(bool isKinematic);

    void ApplyCentralForce(const core::Vector3& force) { _body.applyCentralForce(force); }
    void ApplyCentralImpulse(const core::Vector3& impulse) { _body.applyCentralImpulse(impulse); }
    /// If `isActive` is false, freezes the body in place. Queries still hit it.
    void ForceActivationState(bool isActive);

    void SetNewParams(float mass, float linearDamping, bool isKinematic, bool overrideGravity, float friction,
                      float rollingFriction, float restitution);

    btRigidBody& NativeRigidbody() const { return _body; }

    core::Vector3 LastStep; // how far the last physics step has moved the body; zero after a teleport

private:
    btRigidBody& MakeBody(float mass);
    void MarkKinematic(bool isKinematic);
    void OnPlaced() override;

    btDefaultMotionState _motionState;
    btRigidBody& _body;
    bool _overrideGravity = false;
    float _mass = 0;
};

} // namespace physics
