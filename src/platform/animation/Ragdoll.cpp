/*
 * Drops figures into a Bullet world of their own and copies the result back to their scene
 * objects. Enabling a ragdoll stops the animator, builds a capsule body for each part from its
 * current pose and ties it to the parent part's body with a springy joint. RagdollWorld advances
 * the simulation, and the ragdoll's own OnAnimate reads the poses. Disabling removes the bodies
 * and hands the figure back to the animator.
 */
#include "platform/animation/Ragdoll.h"

#include "core/math/Angles.h"
#include "core/math/CollisionMemory.h"
#include "core/math/QuaternionUtility.h"
#include "platform/animation/Animator.h"

#include <BulletDynamics/ConstraintSolver/btGeneric6DofSpring2Constraint.h>
#include <algorithm>
#include <btBulletDynamicsCommon.h>
#include <limits>

namespace platform {

namespace {

// Ragdolls collide with fixed objects, but not with each other.
constexpr int FixedGroup = btBroadphaseProxy::StaticFilter;
constexpr int FallingGroup = btBroadphaseProxy::DebrisFilter;

// Springs scale with the part's mass, so a 22 kg chest gets a stiffness of 44 and a damping of
// 3.3.
constexpr float StiffnessPerKilogram = 2;
constexpr float DampingPerKilogram = 0.15f;

btTransform PoseOf(const SceneObject& object) {
    return btTransform(object.Rotation(), object.Position());
}

} // namespace

struct RagdollWorld::Physics {
    struct Fixed {
        // Bullet keeps a raw pointer to the shape, so the shape is held here and, being declared
        // first, outlives the object.
        std::shared_ptr<btCollisionShape> shape;
        std::unique_ptr<btCollisionObject> object;
    };

    btDefaultCollisionConfiguration configuration{core::CollisionMemory()};
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    std::vector<Fixed> fixed;
    // Declared last so that it is destroyed first, while the solver, the broadphase and the fixed
    // objects it points to still exist.
    btDiscreteDynamicsWorld world{&dispatcher, &broadphase, &solver, &configuration};
};

RagdollWorld::RagdollWorld() : _physics(std::make_shared<Physics>()) {}

void RagdollWorld::AddFixed(std::shared_ptr<btCollisionShape> shape, const core::Vector3& position,
                            const core::Quaternion& rotation) {
    auto object = std::make_unique<btCollisionObject>();
    object->setCollisionShape(shape.get());
    object->setWorldTransform(btTransform(rotation, position));
    object->setFriction(0.9f);
    _physics->world.addCollisionObject(object.get(), FixedGroup, FallingGroup);
    _physics->fixed.push_back({std::move(shape), std::move(object)});
}

void RagdollWorld::OnAnimate(float deltaSeconds) {
    constexpr float StepSeconds = 1.0f / 90;
    constexpr int MaxSteps = 9;
    // At most 9 steps of 1/90 s run per call. Of a frame longer than 0.1 s the rest is dropped,
    // and the ragdolls briefly fall in slow motion.
    _physics->world.stepSimulation(deltaSeconds, MaxSteps, StepSeconds);
}

struct Ragdoll::Body {
    // Bullet's capsule height excludes the round caps: a part 0.5 high with radius 0.2 gets a
    // middle section of 0.1, and one shorter than its diameter becomes a sphere. `body` keeps
    // pointers to `shape` and `motion`, so these are declared before it and a Body must stay at
    // its address.
    Body(const RagdollPart& part, const core::Vector3& velocity)
        : shape(part.radius, std::max(0.0f, part.height - 2 * part.radius)),
          center(btQuaternion::getIdentity(), part.center),
          motion(PoseOf(part.object) * center),
          body(InfoOf(part.mass)) {
        body.setLinearVelocity(velocity);
        body.setDamping(0.05f, 0.6f);
        body.setFriction(0.8f);
    }

    btRigidBody::btRigidBodyConstructionInfo InfoOf(float mass) {
        btVector3 inertia;
        shape.calculateLocalInertia(mass, inertia);
        return {mass, &motion, &shape, inertia};
    }

    // Goes back from the capsule's centre to the origin of the part's object, which is its joint.
    btTransform Pose() const {
        btTransform pose;
        motion.getWorldTransform(pose);
        return pose * center.inverse();
    }

    btCapsuleShape shape;
    btTransform center;
    btDefaultMotionState motion;
    btRigidBody body;
    std::unique_ptr<btGeneric6DofSpring2Constraint> joint;
    std::vector<btTransform> attached; // poses of the attached objects, relative to this part
};

Ragdoll::Ragdoll(RagdollWorld& world, std::vector<RagdollPart> parts)
    : _physics(world._physics), _parts(std::move(parts)) {
    SetEnabled(false);
}

Ragdoll::~Ragdoll() {
    // The physics world can outlive this ragdoll and would be left with pointers to destroyed
    // bodies.
    RemoveBodies();
}

void Ragdoll::OnEnabled() {
    core::Vector3 velocity;
    if (Animator* animator = Object().Find<Animator>()) {
        velocity = core::QuaternionUtility::Rotate(Object().Rotation(), animator->Velocity());
        animator->SetEnabled(false);
    }
    btDiscreteDynamicsWorld& world = _physics->world;
    for (const RagdollPart& part : _parts) {
        Body& body = *_bodies.emplace_back(std::make_unique<Body>(part, velocity));
        world.addRigidBody(&body.body, FallingGroup, FixedGroup);
        for (const SceneObject* attached : part.attached) {
            body.attached.push_back(PoseOf(part.object).inverse() * PoseOf(*attached));
        }
        if (part.parent < 0) {
            continue;
        }
        const RagdollPart& parent = _parts[part.parent];
        // Parents must come earlier in the list, or their bodies wouldn't exist yet.
        Body& held = *_bodies[part.parent];
        // Joint frames are relative to capsule centres: a chest 0.12 above the hips, whose centre
        // is at 0.02, is joined 0.1 above that centre.
        const btTransform joint(btQuaternion::getIdentity(), part.object.LocalPosition() - parent.center);
        body.joint =
            std::make_unique<btGeneric6DofSpring2Constraint>(held.body, body.body, joint, body.center.inverse());
        // Bullet measures the parent's rotation relative to the part, so the limits are negated and swapped.
        body.joint->setAngularLowerLimit(part.maxAngles * -core::RadiansPerDegree);
        body.joint->setAngularUpperLimit(part.minAngles * -core::RadiansPerDegree);
        // Axes 3 to 5 are the rotations. Axes 0 to 2, the translations, keep Bullet's default
        // limits of zero, which holds the parts together.
        for (const int turn : {3, 4, 5}) {
            // A joint that starts beyond its limits relaxes slowly instead of snapping back.
            body.joint->setParam(BT_CONSTRAINT_STOP_ERP, 0.04f, turn);
            // Joints are slightly stiff, like a toy's, so that bodies don't collapse into a heap.
            body.joint->enableSpring(turn, true);
            body.joint->setStiffness(turn, part.mass * StiffnessPerKilogram);
            body.joint->setDamping(turn, part.mass * DampingPerKilogram);
            body.joint->setEquilibriumPoint(turn, 0);
        }
        world.addConstraint(body.joint.get(), true);
    }
}

void Ragdoll::OnDisabled() {
    RemoveBodies();
    if (Animator* animator = Object().Find<Animator>()) {
        animator->SetEnabled(true);
    }
}

void Ragdoll::RemoveBodies() {
    // Joints go first, because a joint refers to the parent's body as well as its own.
    for (const auto& body : _bodies) {
        if (body->joint) {
            _physics->world.removeConstraint(body->joint.get());
        }
    }
    for (const auto& body : _bodies) {
        _physics->world.removeRigidBody(&body->body);
    }
    _bodies.clear();
}

void Ragdoll::Push(const core::Vector3& point, const core::Vector3& impulse) {
    const auto distance = [&](const std::unique_ptr<Body>& body) {
        // The distance from the point to the capsule's surface.
        const btVector3 local = body->body.getWorldTransform().invXform(point);
        // The capsule's axis is y. Clamping y to the middle section finds the nearest point on
        // that axis; the result is negative inside the capsule.
        const float reach = body->shape.getHalfHeight();
        return local.distance({0, std::clamp(local.y(), -reach, reach), 0}) - body->shape.getRadius();
    };
    const auto nearest = std::ranges::min_element(_bodies, {}, distance);
    // A body at rest may be asleep and must be woken, or the impulse wouldn't move it.
    if (nearest != _bodies.end()) {
        (*nearest)->body.activate();
        (*nearest)->body.applyCentralImpulse(impulse);
    }
}

void Ragdoll::OnAnimate(float) {
    // Parents are posed before their children, whose world rotation would otherwise be turned
    // again by the parent.
    for (size_t i = 0; i < _bodies.size(); ++i) {
        const RagdollPart& part = _parts[i];
        const btTransform pose = _bodies[i]->Pose();
        // Parts with a parent only take their rotation from the physics, so that they stay at their joints even if the
        // bodies have drifted apart.
        part.object.SetRotation(pose.getRotation());
        if (part.parent < 0) {
            part.object.SetPosition(pose.getOrigin());
        }
        for (size_t j = 0; j < part.attached.size(); ++j) {
            const btTransform attached = PoseOf(part.object) * _bodies[i]->attached[j];
            part.attached[j]->SetPositionAndRotation(attached.getOrigin(), attached.getRotation());
        }
    }
}

} // namespace platform
