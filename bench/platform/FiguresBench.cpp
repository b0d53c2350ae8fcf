/*
 * Times two parts of the work for ten soldiers: advancing them by a frame, and gathering their
 * meshes into a DrawList. Both benchmarks build the figures before the timed loop, so that set-up
 * doesn't count.
 */
#include "platform/animation/Animator.h"
#include "platform/animation/Soldier.h"
#include "platform/drawing/DrawList.h"
#include "platform/host/Host.h"

#include <benchmark/benchmark.h>

namespace platform {

/// Animates one frame of ten soldiers who run, aim and shoot.
static void AnimateTenSoldiers(benchmark::State& state) {
    Host host;
    std::vector<SceneObject*> soldiers;
    for (int i = 0; i < 10; ++i) {
        SceneObject& soldier = *soldiers.emplace_back(&host.Tree().Add("Soldier"));
        BuildSoldier(soldier, {});
        soldier.Get<Animator>().Set("Weapon Type", 1);
        soldier.Get<Animator>().Set("Idle", static_cast<float>(i % 2));
    }
    int frame = 0;
    for (auto _ : state) {
        for (SceneObject* soldier : soldiers) {
            soldier->SetPosition(soldier->Position() + btVector3(0.03f, 0, 0.07f));
            // The counter goes up once per soldier, so ten times a frame. As 7 and 10 share no
            // factor, the shots move through all ten soldiers instead of falling to the same ones.
            if (++frame % 7 == 0) {
                soldier->Get<Animator>().Trigger("Shoot");
            }
        }
        host.Advance(1.0 / 60);
    }
}
BENCHMARK(AnimateTenSoldiers)->Unit(benchmark::kMicrosecond);

/// Collects the meshes of ten soldiers for the renderer.
static void CollectTenSoldiers(benchmark::State& state) {
    Host host;
    for (int i = 0; i < 10; ++i) {
        BuildSoldier(host.Tree().Add("Soldier"), {});
    }
    host.Advance(1.0 / 60);
    DrawList list;
    for (auto _ : state) {
        list.Clear();
        host.Tree().Draw(list);
    }
    double triangles = 0;
    // Three indices make a triangle: 36 indices drawn in 10 instances count as 120. The list still
    // holds the last pass, as Clear runs at the start of a pass.
    for (const auto& [key, batch] : list.solid) {
        triangles += static_cast<double>(batch.shape.mesh->indices.size() / 3 * batch.instances.size());
    }
    state.counters["draw calls"] = static_cast<double>(list.solid.size());
    state.counters["triangles"] = triangles;
}
BENCHMARK(CollectTenSoldiers)->Unit(benchmark::kMicrosecond);

} // namespace platform
