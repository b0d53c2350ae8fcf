#include "core/math/QuaternionUtility.h"
#include "gallery/FightPage.h"
#include "platform/animation/Animator.h"
#include "platform/animation/Soldier.h"
#include "platform/drawing/Views.h"
#include "platform/effects/Effects.h"
#include "platform/host/Desktop.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

namespace platform {

namespace {

constexpr float FrameSeconds = 1.0f / 60;

/// Ten soldiers who run in front of a wall and all fire, with occasional explosions and a full HUD on top.
struct FireFight {
    FireFight() {
        gallery::BuildScreen(host);
        for (int i = 0; i < 10; ++i) {
            SceneObject& soldier = *soldiers.emplace_back(&host.Tree().Add("Soldier"));
            BuildSoldier(soldier, {0.9f, 0.2f, 0.2f});
            soldier.Get<Animator>().Set("Weapon Type", 1);
        }
    }

    void Run(int frame) {
        for (int i = 0; i < 10; ++i) {
            soldiers[i]->SetPosition({-4.5f + i, 0, 2.0f + i % 4 + std::sin(0.05f * frame + i)});
        }
    }

    /// Makes each soldier fire ten shots per second, and sets off an explosion every two seconds.
    void Shoot(int frame) {
        const core::Quaternion fromWall = core::QuaternionUtility::LookRotation({0, 0, -1});
        for (int i = 0; i < 10; ++i) {
            if ((frame + i) % 6 == 0) {
                const core::Vector3 muzzle(-4.5f + i, 1.3f, 2.5f + i % 4);
                const core::Vector3 hit(-6.0f + i * 1.3f, 1 + 0.3f * (frame % 7), 25.5f);
                soldiers[i]->Get<Animator>().Trigger("Shoot");
                host.AudioMixer().Play(Clip::Find("Rifle1"), {.position = muzzle});
                effects.Play("Muzzle flash", muzzle);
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
    std::vector<SceneObject*> soldiers;
    Effects& effects = host.Tree().Add("Effects").Add<Effects>();
};

} // namespace

/// Draws frames of 1280 by 720 pixels. Arguments: the quality level, then 0 for soldiers who only run, 1 for a
/// firefight, or 2 for a firefight with post-processing.
static void DrawFireFight(benchmark::State& state) {
    FireFight scene;
    scene.host.Graphics().quality = static_cast<int>(state.range(0));
    if (state.range(1) > 1) {
        scene.host.Tree().Add("Post").Add<PostVolume>(
            PostEffects{.blur = 1, .sharpUntil = 8, .blurredFrom = 20, .distortion = 0.1f});
    }
    scene.desktop.Frame(FrameSeconds);
    std::vector<double> milliseconds;
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        const int frame = static_cast<int>(milliseconds.size());
        scene.Run(frame);
        if (state.range(1) > 0) {
            scene.Shoot(frame);
        }
        scene.desktop.Frame(FrameSeconds);
        milliseconds.push_back(
            std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    std::ranges::sort(milliseconds);
    state.counters["fps"] = benchmark::Counter(static_cast<double>(state.iterations()), benchmark::Counter::kIsRate);
    state.counters["99 of 100"] = milliseconds[(milliseconds.size() - 1) * 99 / 100];
    state.counters["slowest"] = milliseconds.back();
}
BENCHMARK(DrawFireFight)
    ->ArgsProduct({{0, 2}, {0, 1, 2}})
    ->Iterations(600)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

} // namespace platform
