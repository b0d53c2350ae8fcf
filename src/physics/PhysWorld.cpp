/*
 * Owns the Bullet world and the list of transforms, and builds both from scene descriptions.
 * AddScene creates the transforms first; AddPhysComponents then gives them collision objects,
 * using the ids inside the scene to match the two. StepSimulation advances Bullet and records how
 * far each body has moved, which Update then uses to refresh the poses. Disposing the world
 * disposes its transforms, which in turn remove themselves from it.
 */
#include "physics/PhysWorld.h"

#include "core/Errors.h"
#include "core/logging/Logger.h"
#include "physics/PhysRigidbodyObject.h"
#include "physics/PhysTransform.h"
#include "physics/SeamlessWorld.h"

#include <BulletCollision/CollisionDispatch/btGhostObject.h>
#include <BulletCollision/CollisionDispatch/btSimulationIslandManager.h>
#include <algorithm>
#include <unordered_set>

namespace physics {

PhysWorldBullet::PhysWorldBullet(const IPhysSettings& settings, btIDebugDraw* debugDraw)
    : _settings(settings),
      _debugDraw(debugDraw),
      _dispatcher(&_configuration),
      _ghostPairs(std::make_unique<btGhostPairCallback>()),
      _world(std::make_unique<SeamlessWorld>(&_dispatcher, &_broadphase, nullptr, &_configuration)) {
    _world->setGravity(settings.Gravity());
    // Lets Bullet solve groups of bodies that don't touch each other separately instead of as one
    // large island.
    _world->getSimulationIslandManager()->setSplitIslands(true);
    // Triggers need this callback to track what overlaps them.
    _world->getPairCache()->setInternalGhostPairCallback(_ghostPairs.get());
}

PhysWorldBullet::~PhysWorldBullet() {
    // Runs before the members are destroyed, so transforms and collision objects are disposed
    // while the Bullet world still exists.
    Dispose();
}

void PhysWorldBullet::Update(float stepFraction) {
    // Iterate by index: an update may add transforms, which must be updated too.
    for (size_t i = 0; i < _transforms.size(); ++i) {
        // AddScene lists parents before their children, so a child normally sees its parent's pose
        // of this frame. A child moved under a parent created later may follow one update behind.
        _transforms[i]->Update(stepFraction);
    }
}

int PhysWorldBullet::StepSimulation(float timeStep, int maxSubSteps, float fixedTimeStep) {
    if (_isDisposed) {
        return 0;
    }
    // The loops below use the result of lock() unchecked, so expired references have to go first.
    std::erase_if(_bodies, [](const auto& body) { return body.expired(); });
    for (const auto& reference : _bodies) {
        const auto body = reference.lock();
        body->LastStep = body->Center(); // the start of the step, until it is over
    }
    const int steps = _world->stepSimulation(timeStep, maxSubSteps, fixedTimeStep);
    for (const auto& reference : _bodies) {
        const auto body = reference.lock();
        // Turns the stored start into a distance: from x = 3 to x = 3.5, LastStep becomes 0.5.
        // Several internal steps in one call count as a single move.
        body->LastStep = body->Center() - body->LastStep;
    }
    return steps;
}

PhysTransforms PhysWorldBullet::AddScene(const PhysSceneInfo& scene) {
    PhysTransforms created;
    if (_isDisposed) {
        return created;
    }
    for (const PhysMatInfo& material : scene.PhysMatInfos) {
        // The first material with a name wins, even if it came from an earlier scene.
        if (!FindMaterial(material.Name)) {
            _materials.emplace_back(material);
        }
    }
    // Parents must come before their children in the scene.
    core::Dictionary<PhysTransformID, std::shared_ptr<PhysTransform>> byInsideId;
    for (const PhysTransformInfo& info : scene.Transforms) {
        // A parent id that hasn't been met yet finds nothing, and the transform becomes a root
        // without an error.
        const auto* parent = info.ParentInsideId.IsEmpty() ? nullptr : byInsideId.Find(info.ParentInsideId);
        const auto transform = PhysTransform::FromTransformInfo(*this, info, parent ? *parent : nullptr);
        created.push_back(transform);
        _transforms.push_back(transform);
        // If an id repeats, both transforms are created, but children attach to the first.
        // AddPhysComponents resolves ids by the same rule, so the two must stay alike.
        if (auto& first = byInsideId.GetOrAdd(info.InsideId); !first) {
            first = transform;
        }
    }
    return created;
}

// The transforms must come from the same scene, since inside ids are only unique there.
void PhysWorldBullet::AddPhysComponents(const PhysSceneInfo& scene, const PhysTransforms& transforms,
                                        core::EntityId id) {
    if (_isDisposed) {
        return;
    }
    core::Dictionary<PhysTransformID, PhysTransform*> byInsideId;
    for (const auto& transform : transforms) {
        if (auto& first = byInsideId.GetOrAdd(transform->InsideID); !first) {
            first = transform.get();
        }
    }
    const auto transformOf = [&](PhysTransformID insideId) -> PhysTransform& {
        if (PhysTransform** found = byInsideId.Find(insideId)) {
            return **found;
        }
        throw core::ArgumentError("The scene has no transform " + insideId.ToText(), "scene");
    };

    // A transform holds one collision object, so all its colliders are gathered to be built into
    // that one.
    core::Dictionary<PhysTransformID, std::vector<PhysColliderInfo>> colliders;
    for (const PhysColliderInfo& collider : scene.Colliders) {
        colliders.GetOrAdd(collider.TransformId).push_back(collider);
    }
    std::unordered_set<PhysTransformID> bodies;
    for (const PhysRigidbodyInfo& info : scene.Rigidbodies) {
        bodies.insert(info.TransformId);
    }
    for (const auto& [insideId, group] : colliders) {
        // A rigidbody takes over the colliders of its transform. Making a plain object here too
        // would have SetCollisionObject log an error and dispose it.
        if (!bodies.contains(insideId)) {
            PhysTransform& transform = transformOf(insideId);
            Attach(transform, std::make_shared<PhysCollisionObject>(*this, transform, group, scene, id));
        }
    }
    for (const PhysRigidbodyInfo& info : scene.Rigidbodies) {
        PhysTransform& transform = transformOf(info.TransformId);
        // For a body without colliders, GetOrAdd supplies an empty list.
        const auto body = std::make_shared<PhysRigidbodyObject>(*this, transform, info,
                                                                colliders.GetOrAdd(info.TransformId), scene, id);
        Attach(transform, body);
        // Held weakly: the transform owns the body, and StepSimulation drops the entry once the
        // body is gone.
        _bodies.push_back(body);
    }
}

std::shared_ptr<PhysTransform> PhysWorldBullet::FindTransformByName(std::string_view name) const {
    const auto found = std::ranges::find(_transforms, name, [](const auto& t) { return std::string_view(t->Name); });
    return found == _transforms.end() ? nullptr : *found;
}

void PhysWorldBullet::Dispose() {
    if (_isDisposed) {
        return;
    }
    _isDisposed = true;
    // Each transform calls Remove while it is disposed, which would invalidate the loop if it ran
    // over the member itself. The local list also keeps children alive that their parent has
    // already disposed; their second Dispose returns at once.
    const PhysTransforms transforms = std::exchange(_transforms, {});
    for (const auto& transform : transforms) {
        transform->Dispose();
    }
}

void PhysWorldBullet::Remove(const PhysTransform& transform) {
    std::erase_if(_transforms, [&](const auto& other) { return other.get() == &transform; });
}

const PhysMatBullet* PhysWorldBullet::FindMaterial(std::string_view name) const {
    const auto found =
        std::ranges::find(_materials, name, [](const auto& m) { return std::string_view(m.Info().Name); });
    // Points into a vector that AddScene may grow, so the result must not be kept beyond such a
    // call.
    return found == _materials.end() ? nullptr : &*found;
}

void PhysWorldBullet::Attach(PhysTransform& transform, std::shared_ptr<APhysCollisionObject> object) {
    if (const std::string& name = object->PhysMatName(); !name.empty()) {
        if (const PhysMatBullet* material = FindMaterial(name)) {
            object->SetMaterial(*material);
        } else {
            // The object is still attached, just without the named material.
            core::Logger::LogError("Can't find mat with name {0}", name);
        }
    }
    transform.SetCollisionObject(std::move(object));
}

} // namespace physics
