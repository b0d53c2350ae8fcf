#include "core/runtime/Event.h"
#include "core/signals/SignalHandler.h"

#include <benchmark/benchmark.h>

#include <array>

// Notifies ten listeners: by hand through virtual calls, and through the game's signal bus.

namespace bench {

class IHitBus : public core::Implements<core::ISignalBus> {};
class IHitBusSubscriber : public core::Implements<core::ISignalBusSubscriber> {};

struct HitSignal {
    using Subscriber = IHitBusSubscriber;
    int damage = 1;
};
template <int>
struct OtherSignal {};

class IHitListener {
public:
    virtual ~IHitListener() = default;
    virtual void OnHit(const HitSignal& signal) = 0;
};

/// Declares as many signals as the players' bus, so that looking up a signal takes as long as in the game.
class HitSignalBus final : public core::Extends<core::BaseSignalBus<IHitBus, IHitBusSubscriber>> {
public:
    HitSignalBus() {
        DeclareSignal<HitSignal>();
        [this]<int... I>(std::integer_sequence<int, I...>) {
            DeclareSignal<OtherSignal<I>...>();
        }
        (std::make_integer_sequence<int, 32>());
    }
};

/// Half of the listeners are Counter<1>, the others Counter<3>. If all had the same type, the compiler would deduce it
/// and inline the call.
template <int Factor>
class Counter final : public IHitListener {
public:
    void OnHit(const HitSignal& signal) override { sum += signal.damage * Factor; }
    int sum = 0;
};

struct Listeners {
    std::array<Counter<1>, 5> light;
    std::array<Counter<3>, 5> heavy;
    std::vector<IHitListener*> all;

    Listeners() {
        for (size_t i = 0; i < light.size(); ++i) {
            all.push_back(&light[i]);
            all.push_back(&heavy[i]);
        }
        benchmark::DoNotOptimize(all.data());
    }
};

} // namespace bench

namespace {

using namespace bench;

void TenVirtualCalls(benchmark::State& state) {
    Listeners listeners;
    for (auto _ : state) {
        const HitSignal signal;
        for (IHitListener* listener : listeners.all) {
            listener->OnHit(signal);
        }
        benchmark::ClobberMemory();
    }
}
BENCHMARK(TenVirtualCalls);

void SignalToTenSubscribers(benchmark::State& state) {
    Listeners listeners;
    HitSignalBus bus;
    for (IHitListener* listener : listeners.all) {
        bus.Subscribe<HitSignal>(core::Method<&IHitListener::OnHit>(listener));
    }
    for (auto _ : state) {
        bus.Fire(HitSignal());
        benchmark::ClobberMemory();
    }
}
BENCHMARK(SignalToTenSubscribers);

void SignalToTenListenersOfAHandler(benchmark::State& state) {
    Listeners listeners;
    HitSignalBus bus;
    const core::SignalHandler<HitSignal, &IHitListener::OnHit> handler(bus, core::List<IHitListener>(listeners.all));
    for (auto _ : state) {
        bus.Fire(HitSignal());
        benchmark::ClobberMemory();
    }
}
BENCHMARK(SignalToTenListenersOfAHandler);

} // namespace
