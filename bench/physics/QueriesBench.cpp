/*
 * Compares ray casts through the physics interface with direct calls to Bullet. Each benchmark
 * builds its own Hall, and the fixed seed gives both the same boxes and rays. An iteration casts
 * all rays in order, and the reported hits are the average for one such pass, so the two counts
 * can be compared directly.
 */
#include "core/random/RandomProvider.h"
#include "physics/PhysTransform.h"
#include "physics/PhysWorld.h"

#include <benchmark/benchmark.h>

namespace physics {

namespace {

/// A hall of 1,000 scattered boxes, and 1,000 rays through it.
struct Hall {
    Hall() {
        settings._layers = {0b11};
        core::RandomProvider random;
        random.SetSeed(1);
        PhysSceneInfo scene;
        // A transform and its collider are tied by the same id. Boxes and rays draw from one
        // generator in turn, so an additional draw here would change all that follow.
        for (int32_t id = 1; id <= 1000; ++id) {
            scene.Transforms.push_back({.Name = "box", .InsideId = {id}, .Position = GetRandomInSphere(random) * 50});
            scene.Colliders.push_back({.TransformId = {id}, .Shape = PhysColliderBoxInfo{{}, {2, 2, 2}}});
            rays.push_back({GetRandomInSphere(random) * 50, GetRandomInSphere(random).normalized()});
        }
        world.AddPhysComponents(scene, world.AddScene(scene), {});
    }

    // Must stay above world, which is initialized from it.
    RawPhysSettings settings;
    PhysWorldBullet world{settings};
    std::vector<core::Ray> rays;
};

void RaysThroughTheService(benchmark::State& state) {
    Hall hall;
    IPhysAPI& api = hall.world.PhysAPI();
    int hits = 0;
    for (auto _ : state) {
        for (const core::Ray& ray : hall.rays) {
            RaycastHitResult hit;
            hits += api.Raycast(ray, hit);
        }
    }
    state.counters["hits"] = benchmark::Counter(hits, benchmark::Counter::kAvgIterations);
}
BENCHMARK(RaysThroughTheService)->Unit(benchmark::kMicrosecond);

void RaysThroughBullet(benchmark::State& state) {
    Hall hall;
    int hits = 0;
    for (auto _ : state) {
        for (const core::Ray& ray : hall.rays) {
            // Bullet takes two end points and no direction, so the ray is cut at the default
            // distance.
            const btVector3 end = ray.GetPoint(IPhysAPI::DefaultDistance);
            btCollisionWorld::ClosestRayResultCallback callback(ray.Origin, end);
            // Without this, the ray would belong only to Bullet's default group and miss objects
            // whose mask lacks that bit.
            callback.m_collisionFilterGroup = btBroadphaseProxy::AllFilter;
            callback.m_flags |= 1 << 3; // the same precise test of convex shapes that the game's own queries use
            hall.world.NativeWorld().rayTest(ray.Origin, end, callback);
            hits += callback.hasHit();
        }
    }
    state.counters["hits"] = benchmark::Counter(hits, benchmark::Counter::kAvgIterations);
}
BENCHMARK(RaysThroughBullet)->Unit(benchmark::kMicrosecond);

} // namespace

} // namespace physics
