#pragma once

#include <btBulletDynamicsCommon.h>

namespace physics {

/// Lets bodies run over the seams of a floor that is laid from boxes. Bullet meets each box alone: the edge of the next
/// one would throw a body up, though it is no higher than the ground that the body is on.
///
/// The world also keeps no contact with what is gone: Bullet foresees where fast bodies will hit, and remembers until
/// it steps again.
///
/// The world also leaves the bounds of what stands where it stood: to renew those of a whole map in each step was a
/// tenth of all that a match costs.
class SeamlessWorld final : public btDiscreteDynamicsWorld {
public:
    using btDiscreteDynamicsWorld::btDiscreteDynamicsWorld;

    void addCollisionObject(btCollisionObject* object, int group, int mask) override;
    void removeRigidBody(btRigidBody* body) override;

private:
    /// The point where a moving body touches what doesn't move.
    struct Touch {
        const btCollisionObject* body;
        const btCollisionObject* ground;
        btManifoldPoint* contact;
        btVector3 point; // on the ground
        float side;      // -1 where the contact's normal points away from the body

        btVector3 Normal() const { return contact->m_normalWorldOnB * side; }
    };

    void updateAabbs() override;
    void solveConstraints(btContactSolverInfo& solverInfo) override;
    void FindTouches();
    /// Whether the body is on other ground too, as high as the edge of this one.
    bool IsSeam(const Touch& edge, const btVector3& face) const;

    std::vector<Touch> _touches; // of this step
};

} // namespace physics
