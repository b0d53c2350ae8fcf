/*
 * Shows frame rate, memory use, physics queries, rendering times and pool growth, and offers
 * buttons that raise test errors or write to the log. Perf and OtherTools keep no state of their
 * own and work on what they are handed in each drawing. DrawingPanel and PoolPanel collect numbers
 * between drawings, the first in Update and the second in a subscription to the pool, and their
 * OnGui shows the result. The two functions at the end bind the panels to a container.
 */
#include "core/mediation/UpdateTimes.h"
#include "core/time/FpsCounter.h"
#include "debugging/RandomDrawLog.h"
#include "debugging/panels/Panel.h"
#include "debugging/panels/Panels.h"
#include "physics/queries/PhysApiProfilingDecorator.h"
#include "platform/drawing/DrawingTimes.h"
#include "platform/host/Device.h"
#include "platform/host/Host.h"
#include "reports/Metrics.h"
#include "shell/resources/Pools.h"

// Panels for the program's speed and memory, and tools to test how errors are handled.

namespace debugging {

namespace {

struct Perf {
    void operator()(Gui& gui, const core::IFpsCounter& counter, platform::Host& host,
                    const physics::PhysApiProfilingDecorator* physics, const core::UpdateTimes* times) const {
        constexpr float TitleWidth = 200;
        constexpr float NameWidth = 280;
        constexpr double Megabyte = 1024 * 1024;
        const platform::MemoryUse memory = platform::Device::Memory();
        const auto show = [&](const char* title, size_t bytes) {
            gui.Value(title, core::Format("{0:F3} MB", static_cast<double>(bytes) / Megabyte), TitleWidth);
        };
        gui.Label("<b>Profiler Information</b>");
        gui.Value("Fps:", core::Format("{0:F2}", counter.Fps()), TitleWidth);
        show("Used Heap Size:", memory.used);
        show("Total Allocated Memory:", memory.resident);
        show("Total Reserved Memory:", memory.reserved);
        // The smaller value is subtracted because a size_t can't be negative: with 120 used and
        // 100 reserved this gives 0 instead of wrapping to a huge number.
        show("Total Unused Reserved Memory:", memory.reserved - std::min(memory.used, memory.reserved));
        gui.Value("PixelDragThreshold:", core::ToText(host.Interface().DragThreshold()), TitleWidth);
        // Both pointers may be null. If either is, the tables of queries and updates are left out.
        if (!physics || !times) { // not available in the menu
            return;
        }
        gui.Label("<b>Physics queries in the last second</b>");
        for (const auto& [name, count, milliseconds] : physics->LastSecond()) {
            gui.Value(name, core::Format("{0}, {1:F2} ms", count, milliseconds), TitleWidth);
        }
        gui.Label("<b>Slowest updates, in ms: mean, longest</b>");
        const std::vector<core::UpdateTimes::Row> rows = times->Rows();
        // Draws at most ten rows, in the order Rows returns them. The minimum is needed because
        // first must not be asked for more elements than the span has: 3 rows give 3.
        for (const core::UpdateTimes::Row& row : std::span(rows).first(std::min<size_t>(rows.size(), 10))) {
            gui.Value(row.name, core::Format("{0:F3}, {1:F1}", row.seconds * 1000 / row.calls, row.longest * 1000),
                      NameWidth);
        }
    }
};

/// Shows how long each rendering pass takes, averaged over the last second.
class DrawingPanel final : public core::Extends<ADebugPanel> {
public:
    explicit DrawingPanel(const core::HostClock& clock) : _clock(clock) {}

    std::string Name() const override { return "Drawing"; }
    // Drops a sum begun earlier, so that the next Update starts a fresh one and no time from
    // before the opening counts.
    void OnOpen() override {
        _lines = {"Gathering data..."};
        _start.reset();
    }
    void OnGui(Gui& gui) override {
        for (const std::string& line : _lines) {
            gui.Label(line);
        }
    }
    // Works in rounds. The first call of a round only clears the sum and notes the time, later
    // calls add one frame each, and the call that finds a full second gone writes the lines and
    // ends the round.
    void Update(float) override {
        if (!_start) {
            _sum = {};
            _frames = 0;
            _start = _clock.RealSeconds();
            return; // the latest drawing times were measured before this panel started to add them up
        }
        for (const auto pass : Passes) {
            _sum.*pass += Times::Last().*pass;
        }
        ++_frames;
        if (const double seconds = _clock.RealSeconds() - *_start; seconds >= 1) {
            UpdateLines(static_cast<float>(seconds));
            _start.reset();
        }
    }

private:
    using Times = platform::DrawingTimes;
    // UpdateLines pairs these with Names by index, so both lists must keep the same order and
    // length.
    static constexpr float Times::*Passes[] = {&Times::world, &Times::screen, &Times::postEffects, &Times::flat};

    void UpdateLines(float seconds) {
        constexpr const char* Names[] = {"World", "Anti-aliasing and occlusion", "Post effects", "Interface"};
        const auto mean = [this](float sum) { return sum / static_cast<float>(_frames); };
        float all = 0;
        // Reserves the first line for the total, which is known only after the loop.
        _lines = {""};
        for (size_t i = 0; i < std::size(Passes); ++i) {
            _lines.push_back(core::Format("  {0:F2}ms {1}", mean(_sum.*Passes[i]), Names[i]));
            all += _sum.*Passes[i];
        }
        _lines.front() = core::Format("{0:F2}ms CPU Rendering time", mean(all));
        // With 50 frames in 1.25 seconds this shows 25.00ms and 40 FPS. The cast drops the
        // fraction of the frame rate.
        _lines.push_back(core::Format("Global Main Loop: {0:F2}ms ({1} FPS)", 1000 * mean(seconds),
                                      static_cast<int>(static_cast<float>(_frames) / seconds)));
    }

    const core::HostClock& _clock;
    std::vector<std::string> _lines{"Gathering data..."};
    Times _sum;
    int _frames = 0;
    // Real time at which the current round began; if empty, the next Update begins one.
    std::optional<double> _start;
};

/// Counts the objects that the pool has to create because none is ready. Except in debug builds, ignores the first
/// seconds, in which many are created in advance.
class PoolPanel final : public core::Extends<ADebugPanel, core::IDisposable> {
public:
    PoolPanel(shell::ITemplatesPool& pool, const core::HostClock& clock) {
        constexpr double WarmUpSeconds = 4;
        // The handler refers to this panel and to the clock, so the subscription must end before
        // either is gone. The start time is copied when the panel is built.
        pool.OnTemplateInstantiate.Subscribe(_subscriptions,
                                             [this, &clock, start = clock.GameSeconds()](const std::string& name) {
                                                 // With a start at 10 game seconds, an object created
                                                 // at 14 is not late, and one at 14.5 is.
                                                 const bool isLate = clock.GameSeconds() - start > WarmUpSeconds;
                                                 if (isLate) {
                                                     ++_slowUpdates.GetOrAdd(name);
                                                 }
                                                 if (isLate || reports::IsDebugBuild()) {
                                                     ++_counts.GetOrAdd(name);
                                                 }
                                             });
    }

    std::string Name() const override { return "Pool"; }
    void Dispose() override { _subscriptions.End(); }
    void OnGui(Gui& gui) override {
        gui.Label("Amount objects");
        for (const auto& [name, count] : _counts) {
            gui.Label(core::Format("{0} - {1}", name, count));
        }
        if (!_slowUpdates.IsEmpty() && gui.Button("Create them at the next start", PanelWidth)) {
            // SaveRecord returns why it failed, or an empty text on success. The numbers are
            // cleared only on success, so a failed save can be tried again and a successful one
            // doesn't pass on the same objects twice.
            _refusal = SaveRecord<shell::InitialPoolDatabase>([this](shell::InitialPoolDatabase& pool) {
                for (const auto& [name, count] : _slowUpdates) {
                    pool.TuneAmount(name, count);
                }
            });
            if (_refusal.empty()) {
                _slowUpdates.Clear();
            }
        }
        LayOutError(gui, _refusal);
    }

private:
    core::Dictionary<std::string, int> _counts;
    // How many objects the pool has created from each template, not counting the first few seconds. Cleared when the
    // numbers are saved.
    core::Dictionary<std::string, int> _slowUpdates;
    std::string _refusal; // why the numbers couldn't be saved
    core::Lifetime _subscriptions;
};

struct OtherTools {
    void operator()(Gui& gui, platform::SceneTree& tree, RandomDrawLogSettings& draws) const {
        if (gui.Button("Throw exception!", PanelWidth)) {
            // The exception leaves this operator at once, so nothing below is drawn in this pass.
            // The next two buttons only log, and drawing goes on.
            throw core::Error("TEST EXCEPTION!");
        }
        if (gui.Button("Log exception!", PanelWidth)) {
            core::Logger::LogException(core::Error("TEST LOG EXCEPTION"));
        }
        if (gui.Button("Log error!", PanelWidth)) {
            core::Logger::LogError("TEST LOG ERROR");
        }
        if (gui.Button("Release free memory", PanelWidth)) {
            platform::Device::ReturnFreeMemory();
        }
        gui.Space(10);
        if (gui.Button("Print root objects", PanelWidth)) {
            std::string text;
            AddNames(text, tree.ActiveScene().Roots(), "None");
            AddNames(text, tree.Kept(), "Kept");
            // The names go in as an argument and not as the format, so braces in a name aren't
            // taken for placeholders.
            core::Logger::LogWarning("{0}", text);
        }
        draws.IsWanted = gui.Toggle("Log random numbers", draws.IsWanted);
    }

    static void AddNames(std::string& text, std::span<const std::unique_ptr<platform::SceneObject>> roots,
                         const char* flags) {
        for (const auto& root : roots) {
            if (root->IsActive()) {
                text += core::Format("{0} Flags: {1}\n", root->Name(), flags);
            }
        }
    }
};

} // namespace

void AddProgramPanels(core::Container& scene) {
    // Perf takes a core::IFpsCounter, so the counter is bound along with it.
    scene.Bind<core::FpsCounter>();
    AddPanel<Perf>(scene, "Perf");
    scene.Bind<DrawingPanel>();
    AddPanel<OtherTools>(scene, "OtherTools");
}

void AddPoolPanel(core::Container& match) {
    match.Bind<PoolPanel>();
}

} // namespace debugging
