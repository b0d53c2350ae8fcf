/*
 * Gives the debugging GUI three views on aiming: drawings of the aiming assist, the targets held
 * by lock-on weapons, and the local player's hit rate. The first is a panel class, because its
 * choices must survive from the layout in OnGui to the drawing in Update. The other two are
 * structs with a const call operator that takes what it reads as parameters and keeps nothing
 * between layouts.
 */
#include "debugging/AimingGizmos.h"
#include "debugging/GizmoColors.h"
#include "debugging/panels/Panel.h"
#include "debugging/panels/Panels.h"
#include "match/HitTracker.h"
#include "weapons/TargetCapture.h"

namespace debugging {

namespace {

class AimingAssistPanel final : public core::Extends<ADebugPanel> {
public:
    explicit AimingAssistPanel(AimingAssistDrawing& drawing) : _drawing(drawing) {}

    std::string Name() const override { return "Aiming Assist"; }
    void OnGui(Gui& gui) override {
        // Derived from the two flags and not stored, so clearing one of them below also clears
        // "All" at the next layout.
        const bool isAll = _showCone && _showSphere;
        // Both flags are overwritten only when the box is clicked. Otherwise a mixed choice, such
        // as cones without spheres, would be lost at each layout.
        if (const bool isOn = gui.Toggle("All", isAll); isOn != isAll) {
            _showCone = _showSphere = isOn;
        }
        _showCone = gui.Toggle("Show cones", _showCone);
        _showSphere = gui.Toggle("Show spheres (above enemy head)", _showSphere);
    }
    void Update(float) override { _drawing.Draw(_showCone, _showSphere); }

private:
    AimingAssistDrawing& _drawing;
    bool _showCone = false;
    bool _showSphere = false;
};

/// Shows the targets that lock-on weapons have in sight.
struct TargetCapture {
    void operator()(Gui& gui, core::EntitiesContext& entities) const {
        using namespace GizmoColors;
        using enum weapons::ECaptureStatus;
        constexpr float TitleWidth = 140;
        const auto item = [&](const std::string& title, const std::string& content, const platform::Color& color) {
            const Gui::Group row = gui.Row();
            gui.Label(title, TitleWidth, color);
            gui.Label(content, 0, color);
        };
        gui.Label("<b>Captured Targets</b>");
        for (const auto [id, capture] : entities.All<weapons::TargetCaptureData>()) {
            if (capture.Targets.IsEmpty()) {
                continue;
            }
            item("PlayerId: ", id.ToText(), White);
            for (const auto& [target, info] : capture.Targets) {
                // A target being captured for half a second reads 0.500. A status other than these
                // three leaves the text empty and the row grey.
                const std::string content = info.Status == Empty       ? "-"
                                            : info.Status == Capturing ? core::Format("{0:F3}", info.CapturingTime)
                                            : info.Status == Captured  ? "Captured!"
                                                                       : "";
                item("    Id: " + info.PlayerId.ToText(), content,
                     info.Status == Captured    ? Red
                     : info.Status == Capturing ? White
                                                : Grey);
            }
        }
    }
};

/// Shows the local player's hit rate.
struct AimingHistory {
    void operator()(Gui& gui, const match::IWeaponHitsStatisticPlayerTracker* attacks) const {
        // The tracker is null while there is no local player, so this test has to precede the
        // reads below.
        if (!attacks) {
            return gui.Label("No local player");
        }
        constexpr size_t Last = 10;
        // Each entry of a history is true for a hit. Four hits in ten shots read "4 of 10 hit",
        // and an empty history reads "0 of 0 hit".
        const auto show = [&](const char* title, const std::vector<bool>& history) {
            gui.Value(title, core::Format("{0} of {1} hit", std::ranges::count(history, true), history.size()));
        };
        show("Last shots", attacks->GetShotsHistory(Last));
        show("Shots and melee", attacks->GetAllHistory());
        if (gui.Button("Print shots", PanelWidth)) {
            attacks->PrintHistory();
        }
    }
};

} // namespace

void AddAimingPanels(core::Container& match) {
    match.Bind<AimingAssistPanel>();
    AddPanel<TargetCapture>(match, "Target Capture");
    AddPanel<AimingHistory>(match, "Aiming History");
}

} // namespace debugging
