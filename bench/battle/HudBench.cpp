/*
 * Times one frame of the battle interface under a heavy load, and counts its allocations and draw
 * calls. The fixture plays a match for a moment, switches its panels and sets goals, loot and
 * players in front of the camera; damage signals follow just before the measurement. Each frame
 * updates the panels, lays out the interface and paints it into a list that is cleared first.
 * Setup and one first frame stay outside the measured loop.
 */
#include "Allocations.h"
#include "battle/ReadMatch.h"
#include "battle/hud/Phases.h"
#include "battle/hud/markers/WorldPositionToScreen.h"
#include "battle/map/GoalBoard.h"
#include "inventory/ItemsConst.h"
#include "inventory/Loot.h"
#include "platform/drawing/flat/Painter.h"
#include "players/signals/PlayerSignalBus.h"

#include <benchmark/benchmark.h>

namespace battle {

namespace {

/// A busy screen: ten players, five objectives, forty items on the ground, and ten damage numbers at once.
struct FullScreen : ShownMatch {
    struct FiveGoals final : core::Implements<IGoalSource> {
        void AddTo(std::vector<Goal>& goals) const override {
            for (int i = 0; i < 5; ++i) {
                goals.push_back(
                    {.id = 1000 + i, .position = {-8.0f + 4 * i, 0, -22}, .letter = static_cast<char>('A' + i)});
            }
        }
    };

    FullScreen()
        : ShownMatch(60, [](core::Container& container) {
              container.Bind<FiveGoals>();
              ReadMatch::AddHud(container);
          }) {
        Play(1);
        Get<IPanelsFsm>().Switch(EPanelsFsmState::Domination);
        Get<IMainCameraProvider>().Get().Object().SetPosition({0, 1.6f, -35});
        // Integer division fills four rows of ten: item 37 lands at x = -10 + 7 * 2 = 4 and z =
        // -33 + 3 * 2 = -27.
        for (int i = 0; i < 40; ++i) {
            Get<inventory::IItemLootSpawner>().Spawn(5000 + i, inventory::ItemsConst::HealthDrop,
                                                     {-10.0f + i % 10 * 2, 0, -33.0f + i / 10 * 2}, {}, false);
        }
        const std::vector<core::EntityId> players = match.Players();
        for (size_t i = 0; i < players.size(); ++i) {
            Place(players[i], {-9.0f + 2 * i, 0, -30});
        }
        Play(0.5);
    }

    void HurtAll() {
        for (int i = 0; i < 10; ++i) {
            Get<players::IPlayerBus>().Fire(
                players::PlayerDamageSignal{enemy, {.Dealer = self, .Amount = 11.0f + i}, false});
        }
    }
    /// Updates all HUD panels, as the game does in each frame.
    void UpdatePanels(float seconds) {
        // The casts pick out the HUD's own services, so that the rest of the match is not
        // measured. All updates finish before the first late update.
        for (core::IUpdatable& each : match.Container().All<core::IUpdatable>()) {
            if (dynamic_cast<IHudPanelPresenter*>(&each)) {
                each.Update(seconds);
            }
        }
        for (core::ILateUpdatable& each : match.Container().All<core::ILateUpdatable>()) {
            if (dynamic_cast<IHudPanelPresenter*>(&each) || dynamic_cast<WorldPositionToScreenController*>(&each)) {
                each.LateUpdate(seconds);
            }
        }
    }
};

} // namespace

/// Measures one frame of the HUD: updating its panels, and laying out and painting the whole interface.
static void ShowFullBattleScreen(benchmark::State& state) {
    FullScreen screen;
    platform::UiAtlas atlas;
    platform::FlatList list;
    size_t allocations = 0;
    const auto frame = [&] {
        // The panels are told that no time has passed, so the measured frames do not move their
        // time forward.
        screen.UpdatePanels(0);
        screen.host.Interface().LayOut();
        list.Clear();
        platform::Painter painter(list, atlas);
        screen.host.Interface().Paint(painter);
    };
    screen.HurtAll();
    screen.Play(0.1);
    // This frame runs before the counting starts, so what it allocates is left out of the average.
    frame();
    for (auto _ : state) {
        const size_t before = allocationCount;
        frame();
        allocations += allocationCount - before;
    }
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(allocations), benchmark::Counter::kAvgIterations);
    // The list still holds the last frame, because it is cleared only at the start of a frame.
    state.counters["draw calls"] = static_cast<double>(list.Batches().size());
}
BENCHMARK(ShowFullBattleScreen)->Unit(benchmark::kMicrosecond);

} // namespace battle
