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
class PhysRigidbodyObject;
class PhysTransform;
struct PhysColliderInfo;
struct PhysSceneInfo;

using PhysTransforms = std::vector<std::shared_ptr<PhysTransform>>;

class IPhysWorld : public core::Implements<core::IDisposable> {
public:
    virtual IPhysAPI& PhysAPI() = 0;
    virtual PhysCallbacksController& Callbacks() = 0;
    /// Null if debug drawing is off.
    virtual btIDebugDraw* DebugDraw() = 0;
    virtual const IPhysSettings& PhysSettings() const = 0;

    /// Updates every transform from its parent or its simulated body, in order of creation. `stepFraction` is how much
    /// of the time until the next step has passed, from 0 to 1.
    virtual void Update(float stepFraction = 1) = 0;
    /// Steps the Bullet world, and returns the number of internal steps.
    virtual int StepSimulation(float timeStep, int maxSubSteps, float fixedTimeStep) = 0;

    /// Adds the scene's materials and transforms. Returns the transforms in the scene's order.
    virtual PhysTransforms AddScene(const PhysSceneInfo& scene) = 0;
    /// Adds the collision objects for transforms created by AddScene. All of them get the entity's id.
    virtual void AddPhysComponents(const PhysSceneInfo& scene, const PhysTransforms& transforms, core::EntityId id) = 0;
    /// Returns the first transform created with this name, or null.
    virtual std::shared_ptr<PhysTransform> FindTransformByName(std::string_view name) const = 0;
};

/// The physics world of a match: a Bullet world and the transforms of all objects in it.
class PhysWorldBullet final : public core::Implements<IPhysWorld> {
public:
    explicit PhysWorldBullet(const IPhysSettings& settings, btIDebugDraw* debugDraw = nullptr);
    ~PhysWorldBullet() override;

    IPhysAPI& PhysAPI() override { return _queries; }
    PhysCallbacksController& Callbacks() override { return _callbacks; }
    btIDebugDraw* DebugDraw() override { return _debugDraw; }
    const IPhysSettings& PhysSettings() const override { return _settings; }
    void Update(float stepFraction = 1) override;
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

    // Keep this order: members refer to others above them.
    btDefaultCollisionConfiguration _configuration{core::CollisionMemory()};
    btCollisionDispatcher _dispatcher;
    std::unique_ptr<btGhostPairCallback> _ghostPairs;
    btDbvtBroadphase _broadphase;
    std::unique_ptr<btDiscreteDynamicsWorld> _world;

    physics::PhysAPI _queries{*this};
    PhysCallbacksController _callbacks{_dispatcher};

    std::vector<PhysMatBullet> _materials;
    PhysTransforms _transforms;
    std::vector<std::weak_ptr<PhysRigidbodyObject>> _bodies;
    bool _isDisposed = false;
};

} // namespace physics
