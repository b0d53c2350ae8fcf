#include "core/container/Container.h"
#include "core/mediation/Updatables.h"

#include <benchmark/benchmark.h>

#include <tuple>

// Making 500 services that need each other, by the container and by hand.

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
    Service(IService<N - 1>& previous, IService<N / 2>& half) : _number(previous.Number() + half.Number()) {}
    int Number() const override { return _number % 1000; }
    void Update(float) override {}

private:
    int _number;
};
template <>
class Service<0> final : public core::Implements<IService<0>, core::IUpdatable> {
public:
    int Number() const override { return 1; }
    void Update(float) override {}
};

template <int... N>
size_t MakeInContainer(std::integer_sequence<int, N...>) {
    core::Container container;
    (..., container.Bind<Service<N>>());
    return container.All<core::IUpdatable>().Count();
}

/// Each service in the heap with its owner, and the list of updatables: what one would write without a container.
template <int... N>
size_t MakeByHand(std::integer_sequence<int, N...>) {
    std::tuple<std::unique_ptr<Service<N>>...> services;
    std::vector<core::IUpdatable*> updatables;
    const auto make = [&]<int I>(std::integral_constant<int, I>) {
        if constexpr (I == 0) {
            std::get<0>(services) = std::make_unique<Service<0>>();
        } else {
            std::get<I>(services) =
                std::make_unique<Service<I>>(*std::get<I - 1>(services), *std::get<I / 2>(services));
        }
        updatables.push_back(std::get<I>(services).get());
    };
    (..., make(std::integral_constant<int, N>()));
    benchmark::DoNotOptimize(updatables.data());
    return updatables.size();
}

void ContainerMakes500Services(benchmark::State& state) {
    for (auto _ : state) {
        benchmark::DoNotOptimize(MakeInContainer(std::make_integer_sequence<int, serviceCount>()));
    }
}
BENCHMARK(ContainerMakes500Services)->Unit(benchmark::kMicrosecond);

void HandMakes500Services(benchmark::State& state) {
    for (auto _ : state) {
        benchmark::DoNotOptimize(MakeByHand(std::make_integer_sequence<int, serviceCount>()));
    }
}
BENCHMARK(HandMakes500Services)->Unit(benchmark::kMicrosecond);

} // namespace
