/*
 * Compares two ways of updating 10,000 components: walking the context's own table along with the
 * ids, and following pointers collected beforehand.
 */
#include "core/entities/EntitiesContext.h"

#include <benchmark/benchmark.h>

namespace {

// The padding brings a component to 4 + 4 + 56 = 64 bytes, the size of a cache line on common
// processors.
struct Health {
    float points = 100;
    float perSecond = 1;
    char rest[56] = {};
};

/// Returns the same 10,000 components for both benchmarks, so that they differ only in how they iterate.
core::EntitiesContext& Context() {
    static core::EntitiesContext context;
    // Only the first call fills the context; later calls find the components with the values that
    // earlier iterations left.
    if (context.Count<Health>() == 0) {
        for (int i = 1; i <= 10'000; ++i) {
            context.Add(i, std::make_shared<Health>());
        }
    }
    return context;
}

void WalkComponentTable(benchmark::State& state) {
    core::EntitiesContext& context = Context();
    for (auto _ : state) {
        for (auto [id, health] : context.All<Health>()) {
            health.points += health.perSecond * 0.016f;
        }
        benchmark::ClobberMemory();
    }
}
BENCHMARK(WalkComponentTable);

void WalkVectorOfPointers(benchmark::State& state) {
    std::vector<Health*> components;
    for (Health& health : Context().Values<Health>()) {
        components.push_back(&health);
    }
    for (auto _ : state) {
        for (Health* health : components) {
            health->points += health->perSecond * 0.016f;
        }
        benchmark::ClobberMemory();
    }
}
BENCHMARK(WalkVectorOfPointers);

} // namespace
