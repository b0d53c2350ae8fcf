#include "physics/SeamlessWorld.h"

#include <algorithm>

namespace physics {

namespace {

constexpr float SameDirection = 0.99999f; // cosine

/// The face of the box that looks most in that direction.
btVector3 FaceTowards(const btCollisionObject& box, const btVector3& direction) {
    const btMatrix3x3& axes = box.getWorldTransform().getBasis();
    const btVector3 local = direction * axes; // the inverse of a rotation is its transpose
    const int axis = local.absolute().maxAxis();
    return axes.getColumn(axis) * (local[axis] < 0 ? -1.0f : 1.0f);
}

} // namespace

void SeamlessWorld::solveConstraints(btContactSolverInfo& solverInfo) {
    constexpr float Steepest = 0.5f; // height of the normal of a face that one can run on
    FindTouches();
    for (const Touch& touch : _touches) {
        if (touch.ground->getCollisionShape()->getShapeType() != BOX_SHAPE_PROXYTYPE) {
            continue;
        }
        const btVector3 face = FaceTowards(*touch.ground, touch.normal);
        if (face.y() > Steepest && face.dot(touch.normal) < SameDirection && IsSeam(touch, face)) {
            const bool isNormalOfBody = touch.contact->m_normalWorldOnB.dot(touch.normal) < 0;
            touch.contact->m_normalWorldOnB = isNormalOfBody ? -face : face;
        }
    }
    btDiscreteDynamicsWorld::solveConstraints(solverInfo);
}

void SeamlessWorld::FindTouches() {
    _touches.clear();
    for (int i = 0; i < getDispatcher()->getNumManifolds(); ++i) {
        btPersistentManifold& manifold = *getDispatcher()->getManifoldByIndexInternal(i);
        const btCollisionObject* first = manifold.getBody0();
        const btCollisionObject* second = manifold.getBody1();
        if (first->isStaticOrKinematicObject() == second->isStaticOrKinematicObject()) {
            continue;
        }
        for (int j = 0; j < manifold.getNumContacts(); ++j) {
            btManifoldPoint& contact = manifold.getContactPoint(j);
            if (first->isStaticOrKinematicObject()) {
                _touches.push_back({second, first, &contact, contact.getPositionWorldOnA(), -contact.m_normalWorldOnB});
            } else {
                _touches.push_back({first, second, &contact, contact.getPositionWorldOnB(), contact.m_normalWorldOnB});
            }
        }
    }
}

/// Whether the body is on other ground that is as high as the edge.
bool SeamlessWorld::IsSeam(const Touch& edge, const btVector3& face) const {
    constexpr float Tolerance = 0.005f; // metres
    constexpr float Under = 0.98f;      // cosine between the ground's normal and the face's
    return std::ranges::any_of(_touches, [&](const Touch& other) {
        return other.body == edge.body && other.ground != edge.ground && other.normal.dot(face) > Under &&
               (edge.point - other.point).dot(face) < Tolerance;
    });
}

} // namespace physics
