#pragma once

#include "physics/PhysRigidbodyObject.h"
#include "physics/PhysTransform.h"
#include "physics/PhysWorld.h"

#include <memory>
#include <optional>

namespace physics {

/// An object for a test: a transform, with a collider unless `shape` is empty.
struct Thing {
    core::Vector3 position{};
    core::Vector3 rotation{}; // degrees
    core::Vector3 scale{1, 1, 1};
    std::shared_ptr<PhysTransform> parent{};
    int layer = 0;
    const char* name = "thing";
    bool isStatic = false;
    std::optional<PhysColliderInfo::Kinds> shape = PhysColliderBoxInfo{{}, {1, 1, 1}};
    bool isTrigger = false;
    int limb = -1;
    std::optional<float> mass{}; // if set, the object is a rigid body that falls
    core::EntityId id{};
};

/// A small physics world: layers 0 to 4 collide with each other, but within a layer only rigid bodies do. Gravity is 10
/// m/s² downwards.
class TestWorld {
public:
    static constexpr float Step = 1.0f / 60;

    static RawPhysSettings Settings() {
        RawPhysSettings settings;
        settings._gravity = {0, -10, 0};
        settings._layers = {0x1F, 0x1F, 0x1F, 0x1F, 0x1F};
        return settings;
    }

    std::shared_ptr<PhysTransform> Add(const Thing& thing) {
        const PhysTransformID id{1};
        PhysSceneInfo scene;
        scene.Transforms = {
            {thing.name, id, thing.position, thing.rotation, {}, thing.layer, "", thing.scale, thing.isStatic}};
        if (thing.shape) {
            scene.Colliders = {{id, thing.isTrigger, thing.limb, "", *thing.shape}};
        }
        if (thing.mass) {
            scene.Rigidbodies = {{.TransformId = id, .Mass = *thing.mass}};
        }
        auto transforms = AddScene(scene, thing.id);
        if (thing.parent) {
            transforms[0]->SetParent(thing.parent);
        }
        return transforms[0];
    }

    PhysTransforms AddScene(const PhysSceneInfo& scene, core::EntityId id = {}) {
        auto transforms = world->AddScene(scene);
        world->AddPhysComponents(scene, transforms, id);
        return transforms;
    }

    void Run(int steps) {
        for (int i = 0; i < steps; ++i) {
            world->StepSimulation(Step, 1, Step);
            world->Update();
        }
    }

    /// Returns the first object between two points, or null. Asks Bullet directly instead of the game's own queries.
    std::shared_ptr<PhysTransform> Hit(const core::Vector3& from, const core::Vector3& to) {
        btCollisionWorld::ClosestRayResultCallback ray(from, to);
        ray.m_collisionFilterGroup = btBroadphaseProxy::AllFilter;
        world->NativeWorld().rayTest(from, to, ray);
        const APhysCollisionObject* hit = APhysCollisionObject::Of(ray.m_collisionObject);
        return hit ? hit->Transform() : nullptr;
    }

    RawPhysSettings settings = Settings();
    std::optional<PhysWorldBullet> world{settings};
};

inline testing::AssertionResult IsNear(const btVector3& actual, const btVector3& expected, float tolerance = 1e-4f) {
    if (actual.distance(expected) <= tolerance) {
        return testing::AssertionSuccess();
    }
    const auto text = [](const btVector3& v) { return testing::PrintToString(std::vector{v.x(), v.y(), v.z()}); };
    return testing::AssertionFailure() << text(actual) << " is not near " << text(expected);
}

} // namespace physics
