#include "physics/SeamlessWorld.h"

#include <algorithm>

namespace physics {

namespace {

/// Returns the normal of the box's face that points most in this direction.
btVector3 FaceTowards(const btCollisionObject& box, const btVector3& direction) {
    const btMatrix3x3& axes = box.getWorldTransform().getBasis();
    const btVector3 local = direction * axes; // the inverse of a rotation is its transpose
    const int axis = local.absolute().maxAxis();
    return axes.getColumn(axis) * (local[axis] < 0 ? -1.0f : 1.0f);
}

/// Keeps an object with unchanged bounds among the moving ones in Bullet's broadphase. Otherwise it would be moved to
/// the tree of static objects, which would change the order of all contacts.
void KeepInDynamicTree(btDbvtBroadphase& broadphase, btDbvtProxy& proxy) {
    btDbvtProxy*& next = proxy.links[1];
    (proxy.links[0] ? proxy.links[0]->links[1] : broadphase.m_stageRoots[proxy.stage]) = next;
    if (next) {
        next->links[0] = proxy.links[0];
    }
    proxy.stage = broadphase.m_stageCurrent;
    btDbvtProxy*& first = broadphase.m_stageRoots[proxy.stage];
    proxy.links[0] = nullptr;
    next = first;
    if (first) {
        first->links[0] = &proxy;
    }
    first = &proxy;
}

} // namespace

void SeamlessWorld::addCollisionObject(btCollisionObject* object, int group, int mask) {
    object->setUserIndex3(-1); // forces the first updateAabbs to calculate the object's bounds
    btDiscreteDynamicsWorld::addCollisionObject(object, group, mask);
}

void SeamlessWorld::updateAabbs() {
    auto& broadphase = static_cast<btDbvtBroadphase&>(*getBroadphase());
    for (int i = 0; i < getNumCollisionObjects(); ++i) {
        btCollisionObject& object = *getCollisionObjectArray()[i];
        constexpr int Dynamic = -1;
        const int revision = object.isStaticOrKinematicObject() ? object.getUpdateRevisionInternal() : Dynamic;
        if (revision != Dynamic && revision == object.getUserIndex3()) { // not moved since the last step
            KeepInDynamicTree(broadphase, static_cast<btDbvtProxy&>(*object.getBroadphaseHandle()));
        } else {
            updateSingleAabb(&object);
            object.setUserIndex3(revision);
        }
    }
}

void SeamlessWorld::removeRigidBody(btRigidBody* body) {
    for (int i = 0; i < m_predictiveManifolds.size(); ++i) {
        btPersistentManifold& manifold = *m_predictiveManifolds[i];
        if (manifold.getBody0() == body || manifold.getBody1() == body) {
            manifold.setBodies(nullptr, nullptr); // the next step releases the predicted contact
        }
    }
    btDiscreteDynamicsWorld::removeRigidBody(body);
}

void SeamlessWorld::solveConstraints(btContactSolverInfo& solverInfo) {
    constexpr float MinNormalY = 0.5f;   // players can run on a face if the vertical part of its normal is larger
    constexpr float Parallel = 0.99999f; // cosine of the largest angle that counts as zero
    FindTouches();
    for (const Touch& touch : _touches) {
        if (touch.ground->getCollisionShape()->getShapeType() != BOX_SHAPE_PROXYTYPE) {
            continue;
        }
        const btVector3 face = FaceTowards(*touch.ground, touch.Normal());
        const bool isAtEdge = face.dot(touch.Normal()) < Parallel;
        if (isAtEdge && face.y() > MinNormalY && IsSeam(touch, face)) {
            touch.contact->m_normalWorldOnB = face * touch.side;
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
        const bool isSolid = first->hasContactResponse() && second->hasContactResponse();
        if (!isSolid || first->isStaticOrKinematicObject() == second->isStaticOrKinematicObject()) {
            continue;
        }
        for (int j = 0; j < manifold.getNumContacts(); ++j) {
            btManifoldPoint& contact = manifold.getContactPoint(j);
            if (first->isStaticOrKinematicObject()) {
                _touches.push_back({second, first, &contact, contact.getPositionWorldOnA(), -1});
            } else {
                _touches.push_back({first, second, &contact, contact.getPositionWorldOnB(), 1});
            }
        }
    }
}

bool SeamlessWorld::IsSeam(const Touch& edge, const btVector3& face) const {
    constexpr float Tolerance = 0.005f; // metres
    constexpr float Under = 0.98f;      // cosine of the largest angle between the ground's normal and the face's
    return std::ranges::any_of(_touches, [&](const Touch& other) {
        return other.body == edge.body && other.ground != edge.ground && other.Normal().dot(face) > Under &&
               (edge.point - other.point).dot(face) < Tolerance;
    });
}

} // namespace physics
