/*
 * Times the layout and the painting of a screen full of unchanging text, each in a loop of its
 * own, on a screen that is built beforehand.
 */
#include "platform/drawing/flat/Painter.h"
#include "platform/host/Host.h"
#include "platform/ui/Build.h"

#include <benchmark/benchmark.h>

namespace platform {

namespace {

constexpr int LabelCount = 300;

/// A screen with 300 labels that never change.
struct Labels {
    Labels() {
        Rectangle& canvas = AddCanvas(host.Tree(), host.Interface());
        Stack& grid = AddStack(canvas, Placement::Fill(), Direction::Right, 4);
        grid.wraps = true;
        grid.Object().Get<Rectangle>().fitsContentWidth = false;
        for (int i = 0; i < LabelCount; ++i) {
            AddText(grid, Placement::Middle({120, 22}), core::Plain("Player " + std::to_string(1000 + i)),
                    TextOf(Style::Small));
        }
        // Runs one frame before the timing starts, so that the first frame's work stays out of the
        // results.
        host.Advance(0.01);
    }

    Host host;
};

} // namespace

static void LayOut300Labels(benchmark::State& state) {
    Labels labels;
    for (auto _ : state) {
        labels.host.Interface().LayOut();
    }
}
BENCHMARK(LayOut300Labels);

static void Paint300Labels(benchmark::State& state) {
    Labels labels;
    UiAtlas atlas;
    FlatList list;
    for (auto _ : state) {
        // Without this, the letters of all passes would pile up, and the counters below would grow
        // with the number of passes.
        list.Clear();
        Painter painter(list, atlas);
        labels.host.Interface().Paint(painter);
    }
    // Counts four vertices as one letter, so 8000 vertices are reported as 2000 letters.
    state.counters["letters"] = static_cast<double>(list.Vertices().size() / 4);
    state.counters["draw calls"] = static_cast<double>(list.Batches().size());
}
BENCHMARK(Paint300Labels);

} // namespace platform
