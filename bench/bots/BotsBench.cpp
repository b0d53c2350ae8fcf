#include "bots/BotsInstaller.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "core/mediation/Updatables.h"
#include "core/random/RandomProvider.h"
#include "core/runtime/Scheduler.h"
#include "match/ProjectInstaller.h"
#include "match/SampleMatch.h"
#include "physics/UpdateProvider.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace bots {

namespace {

using Clock = std::chrono::steady_clock;

/// Time that passes between the updates of two objects bound before and after others is that of the others.
struct Stopwatch {
    Clock::time_point start;
    Clock::duration sum{};
};

class Begin final : public core::Implements<core::IEarlyUpdatable, core::IUpdatable> {
public:
    explicit Begin(Stopwatch& watch) : _watch(watch) {}
    void EarlyUpdate(float) override { _watch.start = Clock::now(); }
    void Update(float) override { _watch.start = Clock::now(); }

private:
    Stopwatch& _watch;
};

class End final : public core::Implements<core::IEarlyUpdatable, core::IUpdatable> {
public:
    explicit End(Stopwatch& watch) : _watch(watch) {}
    void EarlyUpdate(float) override { _watch.sum += Clock::now() - _watch.start; }
    void Update(float) override { _watch.sum += Clock::now() - _watch.start; }

private:
    Stopwatch& _watch;
};

/// What ten bots cost in one frame: senses, trees, planned paths, walking and turning.
void TenBots(benchmark::State& state) {
    constexpr float FrameSeconds = 1.0f / 60;
    core::SeedProcess(1);
    core::HostClock clock;
    core::Scheduler scheduler;
    physics::UpdateProvider driver(clock);
    core::ConsoleConfigReader records(core::DataPath("Configs"));
    Stopwatch watch;
    core::Container project;
    project.BindInstance(clock);
    project.BindInstance(scheduler);
    project.BindInstance(driver);
    project.BindInstance(records);
    project.BindInstance(watch);
    project.Bind<match::ModeChoice>().AndSelf();
    core::RawInstaller::Install<match::RawContainerProjectInstaller>(project);
    core::RawInstaller::Install<RawBotsDataInstaller>(project);
    match::SampleMatch match(project, {}, [](core::Container& container) {
        container.Bind<Begin>();
        core::RawInstaller::Install<RawBotsInstaller>(container);
        container.Bind<End>();
    });

    for (auto _ : state) {
        clock.Advance(FrameSeconds);
        watch.sum = {};
        const Clock::time_point start = Clock::now();
        scheduler.Advance(FrameSeconds); // paths alone wait here
        watch.sum += Clock::now() - start;
        driver.Advance();
        match.Update(FrameSeconds);
        state.SetIterationTime(std::chrono::duration<double>(watch.sum).count());
    }
}
BENCHMARK(TenBots)->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(60 * 60);

} // namespace

} // namespace bots
