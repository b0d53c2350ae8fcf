/*
 * Times the movement part of ten bots' work, frame by frame, in a match without fights. An
 * iteration advances the clock, then takes the time for the scheduler and for the path following
 * and rotation of each bot, called directly on their systems. The physics driver and the match
 * advance afterwards, so that the next frame starts from an updated world.
 */
#include "bots/BotsInstaller.h"
#include "bots/navigation/PathFollowing.h"
#include "bots/steering/BodyRotation.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/random/RandomProvider.h"
#include "core/runtime/Scheduler.h"
#include "match/ProjectInstaller.h"
#include "match/SampleMatch.h"
#include "match/standins/ScriptedPlayers.h"
#include "physics/UpdateProvider.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace bots {

namespace {

/// What ten bots on their ways cost in one frame: planned paths, walking and turning.
void TenBotsOnTheirWays(benchmark::State& state) {
    constexpr float FrameSeconds = 1.0f / 60;
    // The seed is set before the match is built, so that random choices made during the setup
    // start from it too.
    core::SeedProcess(1);
    core::HostClock clock;
    core::Scheduler scheduler;
    physics::UpdateProvider driver(clock);
    core::ConsoleConfigReader records(FRACAS_DATA "/Configs");
    core::Container project;
    project.BindInstance(clock);
    project.BindInstance(scheduler);
    project.BindInstance(driver);
    project.BindInstance(records);
    core::RawInstaller::Install<match::RawContainerProjectInstaller>(project);
    match::SampleMatch match(project, {.HasFights = false}, [](core::Container& container) {
        container.Unbind<match::ScriptedPlayers>();
        core::RawInstaller::Install<RawBotsInstaller>(container);
    });
    auto& ways = match.Container().Get<IPathFollowingSystem>();
    auto& rotations = match.Container().Get<IBodyRotationSystem>();

    for (auto _ : state) {
        clock.Advance(FrameSeconds);
        const auto start = std::chrono::steady_clock::now();
        scheduler.Advance(FrameSeconds); // paths alone wait here
        for (const core::EntityId bot : match.Players()) {
            ways.Update(bot);
            rotations.Update(bot);
        }
        const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
        state.SetIterationTime(seconds.count());
        // These two calls keep the match going, but the time has already been taken, so their cost
        // is not reported.
        driver.Advance();
        match.Update(FrameSeconds);
    }
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(TenBotsOnTheirWays)->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(60 * 60);

} // namespace

} // namespace bots
