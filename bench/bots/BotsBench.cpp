#include "bots/BotsInstaller.h"
#include "core/mediation/Updatables.h"
#include "core/random/RandomProvider.h"
#include "match/host/StandaloneMatch.h"
#include "match/host/StandaloneProject.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace bots {

namespace {

using Clock = std::chrono::steady_clock;

/// Adds up the update time of all services that are bound after Begin and before End.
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

struct Timed : match::StandaloneMatch {
    using StandaloneMatch::StandaloneMatch;
    void Update(float seconds) { logic.Update(seconds); }
};

/// Measures ten bots in one frame: senses, behaviour trees, path planning, walking and turning.
void TenBots(benchmark::State& state) {
    constexpr float FrameSeconds = 1.0f / 60;
    core::SeedProcess(1);
    Stopwatch watch;
    Timed match(
        match::StandaloneMatch::DefaultMatch(), {},
        [&](core::Container& container) {
            container.BindInstance(watch);
            container.Bind<Begin>();
            core::RawInstaller::Install<RawBotsInstaller>(container);
            container.Bind<End>();
        },
        &core::RawInstaller::Install<RawBotsDataInstaller>);

    for (auto _ : state) {
        match.clock.Advance(FrameSeconds);
        watch.sum = {};
        const Clock::time_point start = Clock::now();
        match.scheduler.Advance(FrameSeconds); // here, only the bots use the scheduler, mostly to plan paths
        watch.sum += Clock::now() - start;
        match.driver.Advance();
        match.Update(FrameSeconds);
        state.SetIterationTime(std::chrono::duration<double>(watch.sum).count());
    }
}
BENCHMARK(TenBots)->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(60 * 60);

} // namespace

} // namespace bots
