#pragma once

#include "core/container/Implements.h"
#include "core/ids/Ids.h"
#include "core/math/CollisionMemory.h"
#include "core/mediation/Lifecycle.h"
#include "physics/PhysMat.h"
#include "physics/PhysSettings.h"
#include "physics/PhysTransformID.h"
#include "physics/contacts/PhysCallbacksController.h"
#include "physics/queries/PhysAPI.h"

#include <btBulletDynamicsCommon.h>
#include <memory>
#include <string_view>
#include <vector>

class btGhostPairCallback;

namespace physics {

class APhysCollisionObject;
class PhysTransform;
struct PhysColliderInfo;
struct PhysSceneInfo;

using PhysTransforms = std::vector<std::shared_ptr<PhysTransform>>;

class IPhysWorld : public core::Implements<core::IDisposable> {
public:
    virtual IPhysAPI& PhysAPI() = 0;
    virtual PhysCallbacksController& Callbacks() = 0;
    /// Null when nothing draws.
    virtual btIDebugDraw* DebugDraw() = 0;
    virtual const IPhysSettings& PhysSettings() const = 0;

    /// Moves every transform to its parent or its body, in the order of their creation.
    virtual void Update() = 0;
    /// Feeds the Bullet world; says how many internal steps it took.
    virtual int StepSimulation(float timeStep, int maxSubSteps, float fixedTimeStep) = 0;

    /// Adds the scene's materials and transforms, and hands the transforms out in the scene's order.
    virtual PhysTransforms AddScene(const PhysSceneInfo& scene) = 0;
    /// Gives the transforms of AddScene their collision objects, all of them the entity's.
    virtual void AddPhysComponents(const PhysSceneInfo& scene, const PhysTransforms& transforms, core::EntityId id) = 0;
    /// The first transform created with that name, or null.
    virtual std::shared_ptr<PhysTransform> FindTransformByName(std::string_view name) const = 0;
};

/// The physical side of one match: a Bullet world and the transforms of everything in it.
class PhysWorldBullet final : public core::Implements<IPhysWorld> {
public:
    explicit PhysWorldBullet(const IPhysSettings& settings, btIDebugDraw* debugDraw = nullptr);
    ~PhysWorldBullet() override;

    IPhysAPI& PhysAPI() override { return _queries; }
    PhysCallbacksController& Callbacks() override { return _callbacks; }
    btIDebugDraw* DebugDraw() override { return _debugDraw; }
    const IPhysSettings& PhysSettings() const override { return _settings; }
    void Update() override;
    int StepSimulation(float timeStep, int maxSubSteps, float fixedTimeStep) override;
    PhysTransforms AddScene(const PhysSceneInfo& scene) override;
    void AddPhysComponents(const PhysSceneInfo& scene, const PhysTransforms& transforms, core::EntityId id) override;
    std::shared_ptr<PhysTransform> FindTransformByName(std::string_view name) const override;
    void Dispose() override;

    btDiscreteDynamicsWorld& NativeWorld() { return *_world; }
    const PhysTransforms& Transforms() const { return _transforms; }
    bool IsDisposed() const { return _isDisposed; }

    PhysTransformIDProvider IdProvider;

private:
    friend class PhysTransform;
    void Remove(const PhysTransform& transform);

    const PhysMatBullet* FindMaterial(std::string_view name) const;
    void Attach(PhysTransform& transform, std::shared_ptr<APhysCollisionObject> object);

    const IPhysSettings& _settings;
    btIDebugDraw* _debugDraw;

    // Each of these refers to the ones above it.
    btDefaultCollisionConfiguration _configuration{core::CollisionMemory()};
    btCollisionDispatcher _dispatcher;
    std::unique_ptr<btGhostPairCallback> _ghostPairs;
    btDbvtBroadphase _broadphase;
    std::unique_ptr<btDiscreteDynamicsWorld> _world;

    physics::PhysAPI _queries{*this};
    PhysCallbacksController _callbacks{_dispatcher};

    std::vector<PhysMatBullet> _materials;
    PhysTransforms _transforms;
    bool _isDisposed = false;
};

} // namespace physics
