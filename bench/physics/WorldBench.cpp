/*
 * Shows what the physics layer adds to the cost of a step, by running one scene through PhysEngine
 * and through a Bullet world built by hand. Records loads the settings and the map and adds the
 * players and crates, and each benchmark builds its world from its own copy. BareWorld turns each
 * transform that has a collider into a ghost, a fixed body or a moving body. In both loops, an
 * iteration gives the players a new velocity and advances the time by one fixed step.
 */
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "core/math/LayerMaskApi.h"
#include "core/math/QuaternionUtility.h"
#include "physics/PhysCollisionShapes.h"
#include "physics/PhysEngine.h"
#include "physics/PhysRigidbodyObject.h"
#include "physics/PhysTransform.h"
#include "physics/UpdateProvider.h"
#include "physics/scene/BinaryWriterEngineExt.h"

#include <BulletCollision/CollisionDispatch/btGhostObject.h>
#include <benchmark/benchmark.h>

// Simulates the physics of a match at 60 steps per second: the Arena map with 10 running players and 100 crates,
// through the game's physics layer and through bare Bullet calls. Items per second, divided by 60, give the number of
// matches whose physics one core can simulate.

namespace physics {

namespace {

constexpr int Players = 10;
constexpr int Crates = 100;

/// Returns the Arena map with players and crates above it, as one scene.
PhysSceneInfo Scene(const core::IConfigReader& reader) {
    PhysSceneInfo scene = BinaryWriterEngineExt::ReadSceneInfo(reader.GetRawData("Arena", "PhysScenes"));
    for (int i = 0; i < Players + Crates; ++i) {
        const bool isPlayer = i < Players;
        const PhysTransformID id{1'000'000 + i};
        // Sets the bodies out in a grid of 11 columns, 2.5 apart, so that they do not overlap at
        // the start. For i = 25, column 3 and row 2 give x = 3 * 2.5 - 12 = -4.5 and z = 2 * 2.5 -
        // 12 = -7.
        const auto column = static_cast<float>(i % 11), row = static_cast<float>(i / 11);
        scene.Transforms.push_back({.Name = isPlayer ? "player" : "crate",
                                    .InsideId = id,
                                    .Position = {column * 2.5f - 12, 8, row * 2.5f - 12},
                                    .Layer = core::LayerMaskApi::NameToLayer(isPlayer ? "Player" : "Obstacle")});
        scene.Rigidbodies.push_back({.TransformId = id, .Mass = isPlayer ? 80.0f : 10.0f});
        if (isPlayer) {
            scene.Colliders.push_back({.TransformId = id, .Shape = PhysColliderCapsuleInfo{{0, 1, 0}, 0.5f, 2, 1}});
        } else {
            scene.Colliders.push_back({.TransformId = id, .Shape = PhysColliderBoxInfo{{}, {1, 1, 1}}});
        }
    }
    return scene;
}

/// The data that both worlds are built from.
struct Records {
    core::ConsoleConfigReader reader{core::DataPath("Configs")};
    RawPhysSettings settings = reader.GetData<RawPhysSettings>();
    // The comma operator initializes the layers first, because Scene looks them up by name. The
    // reader has to be declared above, since members are initialized in the order of their
    // declaration.
    PhysSceneInfo scene = (core::LayerMaskApi::Initialize(reader), Scene(reader));
};

/// Sets a body's velocity, as player movement does in each step.
void Run(btRigidBody& body, int step) {
    // The direction turns by 1/60 radian in each step, so a player runs in a circle and completes
    // it after about 377 steps. The vertical velocity is kept, so that gravity still acts on the
    // player.
    const float angle = static_cast<float>(step) / 60;
    body.setLinearVelocity({4 * std::cos(angle), body.getLinearVelocity().y(), 4 * std::sin(angle)});
}

/// The same world as in the game's physics layer, but made of plain Bullet objects. Only the collision shapes are
/// created by the game.
struct BareWorld {
    BareWorld(const PhysSceneInfo& scene, const RawPhysSettings& settings) {
        // Bullet tells ghosts about their overlaps through this callback, so it is set before the
        // first object is added.
        pairCache.setInternalGhostPairCallback(&ghostPairs);
        world.setGravity(settings._gravity);
        for (const PhysTransformInfo& info : scene.Transforms) {
            const auto isHere = [&](const auto& record) { return record.TransformId == info.InsideId; };
            // Takes the first collider of the transform. A transform without one is skipped, even
            // if it has a rigid body.
            const auto collider = std::ranges::find_if(scene.Colliders, isHere);
            if (collider == scene.Colliders.end()) {
                continue;
            }
            shapes.push_back(MakeShape({&*collider, 1}, scene, info.Scale));
            const auto rotation = core::QuaternionUtility::RotationYawPitchRollDeg(info.Rotation);
            // The shape's offset is turned with the object before it is added. Without rotation,
            // an offset of (0, 1, 0) puts an object from height 8 at height 9.
            const btTransform pose(rotation, info.Position + quatRotate(rotation, shapes.back()->Offset));
            btCollisionShape& shape = shapes.back()->NativeCollisionShape();
            // A layer becomes one bit, so layer 3 gives group 8. Bullet pairs two objects only if
            // the mask of each contains the group of the other.
            const int group = 1 << info.Layer;
            const int mask = settings._layers[static_cast<size_t>(info.Layer)];
            const auto body = std::ranges::find_if(scene.Rigidbodies, isHere);
            // Triggers are tested first, so one with a rigid body still becomes a ghost. Ghosts
            // and walls drop their own layer from the mask: with group 8, the mask 13 becomes 5.
            // Moving bodies keep the full mask.
            if (collider->IsTrigger) {
                auto ghost = std::make_unique<btGhostObject>();
                ghost->setCollisionShape(&shape);
                ghost->setCollisionFlags(btCollisionObject::CF_NO_CONTACT_RESPONSE);
                ghost->setWorldTransform(pose);
                world.addCollisionObject(ghost.get(), group, mask & ~group);
                objects.push_back(std::move(ghost));
            } else if (body == scene.Rigidbodies.end()) {
                // A mass of zero makes the body immovable. It has no motion state to read a pose
                // from, so the pose is set directly.
                auto wall = std::make_unique<btRigidBody>(0.0f, nullptr, &shape);
                wall->setWorldTransform(pose);
                wall->setCollisionFlags(wall->getCollisionFlags() | btCollisionObject::CF_KINEMATIC_OBJECT);
                world.addRigidBody(wall.get(), group, mask & ~group);
                objects.push_back(std::move(wall));
            } else {
                motionStates.push_back(std::make_unique<btDefaultMotionState>(pose));
                auto moving = std::make_unique<btRigidBody>(body->Mass, motionStates.back().get(), &shape);
                // Bodies at rest would otherwise fall asleep, and the steps would become cheaper
                // over time.
                moving->setActivationState(DISABLE_DEACTIVATION);
                world.addRigidBody(moving.get(), group, mask);
                bodies.push_back(moving.get());
                objects.push_back(std::move(moving));
            }
            // Each branch above has just appended its object, so back() is the current one. If no
            // material has the collider's name, Bullet's default friction and restitution remain.
            for (const PhysMatInfo& material : scene.PhysMatInfos) {
                if (material.Name == collider->PhysMatName) {
                    objects.back()->setFriction(material.DynamicFriction);
                    objects.back()->setRestitution(material.Bounciness);
                }
            }
        }
    }
    // The objects are destroyed before the world, because they are declared after it. They must
    // leave it here, or the world's destructor would reach for freed objects.
    ~BareWorld() {
        for (const auto& object : objects) {
            world.removeCollisionObject(object.get());
        }
    }

    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btGhostPairCallback ghostPairs;
    btDbvtBroadphase broadphase;
    btOverlappingPairCache& pairCache = *broadphase.getOverlappingPairCache();
    // Given no constraint solver, Bullet creates its default one. The parts passed in here are
    // declared above, so they exist before the world and outlive it.
    btDiscreteDynamicsWorld world{&dispatcher, &broadphase, nullptr, &configuration};
    std::vector<std::unique_ptr<APhysCollisionShape>> shapes;
    std::vector<std::unique_ptr<btDefaultMotionState>> motionStates;
    std::vector<std::unique_ptr<btCollisionObject>> objects;
    std::vector<btRigidBody*> bodies;
};

void StepThroughTheLayer(benchmark::State& state) {
    const Records records;
    core::HostClock clock;
    const core::TimestampProvider timeStamps(clock);
    UpdateProvider driver(clock);
    PhysEngine engine(records.settings, driver, timeStamps, nullptr, nullptr);
    engine.World().AddPhysComponents(records.scene, engine.World().AddScene(records.scene), {});
    std::vector<std::shared_ptr<PhysRigidbodyObject>> players;
    for (const auto& transform : engine.World().Transforms()) {
        if (transform->Name == "player") {
            players.push_back(transform->Rigidbody());
        }
    }
    int step = 0;
    core::Lifetime lifetime;
    // The callback refers to step and players, which are declared before the lifetime and
    // therefore outlive it.
    engine.OnFixedUpdate().Subscribe(lifetime, [&] {
        ++step;
        for (const auto& player : players) {
            Run(player->NativeRigidbody(), step);
        }
    });
    for (auto _ : state) {
        clock.Advance(clock.fixedTimeStep);
        driver.Advance();
    }
    state.SetItemsProcessed(state.iterations());
}

void StepBareBullet(benchmark::State& state) {
    const Records records;
    BareWorld bare(records.scene, records.settings);
    // Takes the step length from the same clock type as the other benchmark, so that both advance
    // by equal amounts.
    const float fixedStep = core::HostClock().fixedTimeStep;
    int step = 0;
    for (auto _ : state) {
        ++step;
        for (int i = 0; i < Players; ++i) {
            // Relies on the players being the first moving bodies: Scene adds them before the
            // crates, but after the map's own transforms, so the map must not contain moving
            // bodies.
            Run(*bare.bodies[static_cast<size_t>(i)], step);
        }
        // The elapsed time equals the fixed step, so Bullet makes one substep per call, without
        // interpolating over a remainder.
        bare.world.stepSimulation(fixedStep, 1, fixedStep);
    }
    state.SetItemsProcessed(state.iterations());
}

// Both benchmarks simulate the same amount of game time, so that they do the same work.
BENCHMARK(StepThroughTheLayer)->Iterations(3600)->Unit(benchmark::kMicrosecond);
BENCHMARK(StepBareBullet)->Iterations(3600)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace physics
