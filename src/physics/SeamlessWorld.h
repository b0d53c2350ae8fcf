#pragma once

#include <btBulletDynamicsCommon.h>

namespace physics {

/// A Bullet world with three improvements:
///
/// - Bodies can run over the seams of a floor made of boxes. Bullet handles each box separately, so the edge of the
///   next box would bump a body upwards even if both boxes are level.
/// - Removing a body also removes its predicted contacts. Bullet predicts them for fast bodies, and would keep them
///   until the next step.
/// - The bounds of static and kinematic objects are only updated when the objects have moved. Updating a whole map in
///   every step took a tenth of a match's CPU time.
class SeamlessWorld final : public btDiscreteDynamicsWorld {
public:
    using btDiscreteDynamicsWorld::btDiscreteDynamicsWorld;

    void addCollisionObject(btCollisionObject* object, int group, int mask) override;
    void removeRigidBody(btRigidBody* body) override;

private:
    /// A contact point between a simulated body and a static or kinematic object.
    struct Touch {
        const btCollisionObject* body;
        const btCollisionObject* ground;
        btManifoldPoint* contact;
        btVector3 point; // where the contact is on the surface of `ground`
        float side;      // -1 if the contact's normal points away from the body, otherwise 1

        btVector3 Normal() const { return contact->m_normalWorldOnB * side; }
    };

    void updateAabbs() override;
    void solveConstraints(btContactSolverInfo& solverInfo) override;
    void FindTouches();
    /// Whether the edge is only a seam in the floor, because the body also touches other ground at the same height or
    /// higher.
    bool IsSeam(const Touch& edge, const btVector3& face) const;

    std::vector<Touch> _touches; // found in the current step
};

} // namespace physics
