#include "platform/drawing/Views.h"
#include "platform/host/Host.h"

#include <benchmark/benchmark.h>

namespace platform {

namespace {

constexpr int ObjectCount = 1000;

/// Moves its object in every frame.
class Swinging final : public Component {
public:
    void OnUpdate(float deltaSeconds) override {
        _time += deltaSeconds;
        Object().SetLocalPosition({Object().LocalPosition().x(), std::sin(_time), 0});
    }

private:
    float _time = 0;
};

void AddObjects(Host& host) {
    for (int i = 0; i < ObjectCount; ++i) {
        SceneObject& object = host.Tree().Add("Object");
        object.SetLocalPosition({static_cast<float>(i % 40), 0, static_cast<float>(i / 40)});
        object.Add<Swinging>();
        object.AddChild("Shape").Add<MeshView>(i % 2 ? Meshes::Box() : Meshes::Sphere(), Material{});
    }
}

} // namespace

/// Updates the scene tree for one frame, in which every object moves.
static void UpdateTree(benchmark::State& state) {
    Host host;
    AddObjects(host);
    for (auto _ : state) {
        host.Advance(1.0 / 60);
    }
    state.SetItemsProcessed(state.iterations() * ObjectCount);
}
BENCHMARK(UpdateTree);

/// Updates the scene tree for one frame, as UpdateTree does, and collects the renderer's input. There are only as many
/// draw calls as different meshes, however many objects use them.
static void CollectDrawCalls(benchmark::State& state) {
    Host host;
    AddObjects(host);
    DrawList list;
    for (auto _ : state) {
        host.Advance(1.0 / 60);
        list.Clear();
        host.Tree().Draw(list);
    }
    state.counters["draw calls"] = static_cast<double>(list.solid.size());
    state.SetItemsProcessed(state.iterations() * ObjectCount);
}
BENCHMARK(CollectDrawCalls);

} // namespace platform
