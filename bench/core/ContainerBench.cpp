/*
 * Compares building a dependency graph through the container with plain constructor calls. Each
 * service but the first takes two earlier ones, its predecessor and the one at half its number,
 * and reads their numbers in its constructor. Index sequences turn the template instances into
 * arrays of function pointers, so that a loop can run through them in ascending order. Both
 * benchmarks also destroy what they made within the iteration, so the teardown is timed as well.
 */
#include "core/container/Container.h"
#include "core/mediation/Updatables.h"

#include <benchmark/benchmark.h>

#include <array>
#include <memory>
#include <vector>

// Creates 500 interdependent services, with the container and by hand.

namespace {

constexpr int serviceCount = 500;

template <int N>
class IService {
public:
    virtual ~IService() = default;
    virtual int Number() const = 0;
};

template <int N>
class Service final : public core::Implements<IService<N>, core::IUpdatable> {
public:
    // Service<1> gets Service<0> for both parameters and holds 1 + 1 = 2, Service<2> holds 2 + 2 =
    // 4, and Service<3> holds 4 + 2 = 6. Number() returns at most 999, so the sum cannot overflow.
    Service(IService<N - 1>& previous, IService<N / 2>& half) : _number(previous.Number() + half.Number()) {}
    int Number() const override { return _number % 1000; }
    void Update(float) override {}

private:
    int _number;
};
// Ends the chain: the general template would ask for an IService<-1> here.
template <>
class Service<0> final : public core::Implements<IService<0>, core::IUpdatable> {
public:
    int Number() const override { return 1; }
    void Update(float) override {}
};

template <int N>
void Bind(core::Container& container) {
    container.Bind<Service<N>>();
}

/// Holds the services created without a container. Each one is allocated on the heap and owned by the list of
/// updatables.
struct ByHand {
    std::vector<std::unique_ptr<core::IUpdatable>> updatables;
    std::vector<void*> services; // element N points to an IService<N>
};
template <int N>
IService<N>& As(const ByHand& game) {
    return *static_cast<IService<N>*>(game.services[N]);
}
// Must be called in ascending order of N, since it reads earlier elements and appends its own at
// index N.
template <int N>
void Make(ByHand& game) {
    Service<N>* service;
    if constexpr (N == 0) {
        service = new Service<0>;
    } else {
        service = new Service<N>(As<N - 1>(game), As<N / 2>(game));
    }
    // The list keeps untyped pointers, so the cast to IService<N> must come first: As casts back
    // to exactly that type, and this base may have another address than the whole object.
    game.services.push_back(static_cast<IService<N>*>(service));
    game.updatables.emplace_back(service);
}

template <int... N>
constexpr std::array<void (*)(core::Container&), sizeof...(N)> Binders(std::integer_sequence<int, N...>) {
    return {&Bind<N>...};
}
template <int... N>
constexpr std::array<void (*)(ByHand&), sizeof...(N)> Makers(std::integer_sequence<int, N...>) {
    return {&Make<N>...};
}

void ContainerMakes500Services(benchmark::State& state) {
    for (auto _ : state) {
        core::Container container;
        for (const auto bind : Binders(std::make_integer_sequence<int, serviceCount>())) {
            bind(container);
        }
        benchmark::DoNotOptimize(container.All<core::IUpdatable>().Count());
    }
}
BENCHMARK(ContainerMakes500Services)->Unit(benchmark::kMicrosecond);

void HandMakes500Services(benchmark::State& state) {
    for (auto _ : state) {
        ByHand game;
        for (const auto make : Makers(std::make_integer_sequence<int, serviceCount>())) {
            make(game);
        }
        benchmark::DoNotOptimize(game.updatables.data());
    }
}
BENCHMARK(HandMakes500Services)->Unit(benchmark::kMicrosecond);

} // namespace
