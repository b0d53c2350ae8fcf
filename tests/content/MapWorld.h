/*
 * Builds a Bullet world from a map's pieces and answers two questions: what a ray hits first, and
 * whether a standing body fits. The constructor turns the pieces into scene data and adds a static
 * box for each solid one. The world refers to these shapes and objects by pointer, so this class
 * keeps them alive.
 */
#pragma once

#include "content/maps/Layers.h"
#include "content/maps/Pieces.h"
#include "physics/scene/SceneText.h"

#include "core/math/QuaternionUtility.h"

#include <btBulletCollisionCommon.h>

#include <deque>
#include <optional>

namespace content {

/// The solid boxes of a map, to test where a body fits and what it can see.
class MapWorld {
public:
    explicit MapWorld(const std::vector<Piece>& pieces) {
        const physics::PhysSceneInfo scene = physics::SceneText::Read(ToWalls(pieces));
        for (size_t i = 0; i < scene.Transforms.size(); ++i) {
            const physics::PhysTransformInfo& info = scene.Transforms[i];
            if (info.Layer != Layer::ServerColliders) {
                continue;
            }
            // Shapes and transforms belong together by index. Bullet wants half the size of a box.
            const auto& box = std::get<physics::PhysColliderBoxInfo>(scene.Colliders[i].Shape);
            _shapes.emplace_back(box.Size * 0.5f).setMargin(0.001f);
            btCollisionObject& object = _objects.emplace_back();
            object.setCollisionShape(&_shapes.back());
            object.setWorldTransform(
                btTransform(core::QuaternionUtility::RotationYawPitchRollDeg(info.Rotation), info.Position));
            _world.addCollisionObject(&object);
        }
    }

    ~MapWorld() {
        // The objects are destroyed before the world, as they are declared after it, so they must
        // leave it first.
        for (btCollisionObject& object : _objects) {
            _world.removeCollisionObject(&object);
        }
    }

    std::optional<core::Vector3> Hit(const core::Vector3& from, const core::Vector3& to) const {
        btCollisionWorld::ClosestRayResultCallback result(from, to);
        _world.rayTest(from, to, result);
        return result.hasHit() ? std::optional<core::Vector3>(result.m_hitPointWorld) : std::nullopt;
    }

    /// Whether a body that stands at `feet` touches nothing except steps that it can climb.
    bool HasRoom(const core::Vector3& feet) {
        // The capsule is 1.56 metres high, and its centre is 1.2 above the feet. It spans 0.42 to
        // 1.98, so a step of 0.36 metres doesn't touch it.
        btCapsuleShape shape(0.48f, 0.6f);
        btCollisionObject body;
        body.setCollisionShape(&shape);
        body.setWorldTransform(btTransform(btQuaternion::getIdentity(), feet + core::Vector3(0, 1.2f, 0)));
        struct Touch : btCollisionWorld::ContactResultCallback {
            bool any = false;
            btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper*, int, int,
                                     const btCollisionObjectWrapper*, int, int) override {
                // A negative distance means overlap. Less than a millimetre counts as mere
                // contact.
                any |= point.getDistance() < -0.001f;
                return 0;
            }
        } touch;
        _world.contactTest(&body, touch);
        return !touch.any;
    }

private:
    btDefaultCollisionConfiguration _configuration;
    btCollisionDispatcher _dispatcher{&_configuration};
    btDbvtBroadphase _broadphase;
    mutable btCollisionWorld _world{&_dispatcher, &_broadphase, &_configuration};
    // A deque doesn't move its elements when it grows, so the pointers held by Bullet stay valid.
    std::deque<btBoxShape> _shapes;
    std::deque<btCollisionObject> _objects;
};

} // namespace content
