#include "core/math/QuaternionUtility.h"
#include "platform/animation/Soldier.h"
#include "platform/drawing/Views.h"
#include "platform/effects/Effects.h"
#include "platform/host/Desktop.h"

#include <benchmark/benchmark.h>

namespace platform {

namespace {

constexpr float FrameSeconds = 1.0f / 60;

/// Ten soldiers before a wall who all fire, and an explosion now and then.
struct FireFight {
    FireFight() {
        Add({0, -0.5f, 0}, {60, 1, 60});
        Add({0, 3, 14}, {40, 6, 1});
        for (int i = 0; i < 12; ++i) {
            Add({-11.0f + 2 * i, 0.6f, 7.0f + i % 3}, {1.2f, 1.2f, 1.2f});
        }
        for (int i = 0; i < 10; ++i) {
            SceneObject& soldier = host.Tree().Add("Soldier");
            soldier.SetPosition({-4.5f + i, 0, 2.0f + i % 4});
            BuildSoldier(soldier, {0.9f, 0.2f, 0.2f});
        }
        host.Tree().Add("Sun").Add<Sun>().Object().SetRotation(
            core::QuaternionUtility::RotationYawPitchRollDeg({42, 40, 0}));
        host.Tree().Add("Camera").Add<Camera>().Object().SetPosition({0, 1.7f, -4});
    }

    void Add(const core::Vector3& place, const core::Vector3& size) {
        SceneObject& box = host.Tree().Add("Box");
        box.SetPosition(place);
        box.SetLocalScale(size);
        box.Add<MeshView>(Meshes::Box(), Material{{0.7f, 0.68f, 0.62f}, Pattern::Grid});
    }

    /// Each soldier fires ten shots a second.
    void Shoot(int frame) {
        const core::Quaternion fromWall = core::QuaternionUtility::LookRotation({0, 0, -1});
        for (int i = 0; i < 10; ++i) {
            if ((frame + i) % 6 == 0) {
                const core::Vector3 muzzle(-4.5f + i, 1.3f, 2.5f + i % 4);
                const core::Vector3 hit(-6.0f + i * 1.3f, 1 + 0.3f * (frame % 7), 13.5f);
                effects.Play("Muzzle flash", muzzle);
                effects.Flash("Tracer", muzzle, hit);
                effects.Play("Wall hit", hit, fromWall);
                effects.Play("Bullet hole", hit, fromWall);
            }
        }
        if (frame % 120 == 0) {
            effects.Play("Explosion", {2, 0.5f, 6});
        }
    }

    Host host;
    Desktop desktop{host, {.isOffscreen = true}};
    Effects& effects = host.Tree().Add("Effects").Add<Effects>();
};

} // namespace

/// A frame at 1280 by 720. Arguments: the quality level, and 0 for peace, 1 for the fight, 2 with post effects too.
static void DrawFireFight(benchmark::State& state) {
    FireFight scene;
    scene.host.Graphics().quality = static_cast<int>(state.range(0));
    if (state.range(1) > 1) {
        scene.host.Tree().Add("Post").Add<PostVolume>(
            PostEffects{.blur = 1, .sharpUntil = 8, .blurredFrom = 20, .distortion = 0.1f});
    }
    scene.desktop.Frame(FrameSeconds);
    int frame = 0;
    for (auto _ : state) {
        if (state.range(1) > 0) {
            scene.Shoot(frame++);
        }
        scene.desktop.Frame(FrameSeconds);
    }
    state.counters["fps"] = benchmark::Counter(static_cast<double>(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(DrawFireFight)
    ->ArgsProduct({{0, 2}, {0, 1, 2}})
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

} // namespace platform
