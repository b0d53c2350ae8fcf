/*
 * Draws a battle royale flight on the ground as debug lines: circles for the drop zone and each
 * death area, grey lines for possible routes, arrows for this round's route. All routes come from
 * CalculateStates with the same start point and differ in its last argument. Nothing is kept
 * between draws, so each call shows the current settings and round.
 */
#include "debugging/view/AirplaneSpawnerDrawer.h"

#include "debugging/BotGizmos.h"
#include "debugging/GizmoColors.h"

namespace debugging {

using core::Vector3;
using namespace GizmoColors;

void AirplaneSpawnerDrawer::OnDrawDebug(platform::DebugLines& lines) {
    constexpr int OtherRoutes = 12;
    GroundPen pen(lines);
    const Vector3 center(_settings.Center.x(), 0, _settings.Center.z());
    pen.Circle(center, _settings.DropZone, White);
    pen.Label(center, "Drop zone", White);
    pen.Circle(center, _settings.SelectionRadius, Grey);
    for (const auto& [id, area] : _areas.All()) {
        pen.Circle(center, area.TargetRadius, Red);
        pen.Label(center + Vector3(area.TargetRadius, 0, 0),
                  core::Format("Zone {0}: {1} s, then {2} s to {3:F0} m, {4:F0} damage", id, area.DelayBefore,
                               area.DecreaseTime, area.TargetRadius, area.Damage),
                  Red);
    }

    const float from = _round.StartAirplanePoint();
    // Both ends count, so 13 routes are drawn: i = 6 passes 0.9995 times RandomRange, and i = 12
    // passes 1.999 times.
    for (int i = 0; i <= OtherRoutes; ++i) {
        constexpr float Whole = 1.999f; // at 2, the angle of the last route would wrap around to that of the first
        const auto route =
            CalculateStates(_settings, from, _settings.RandomRange * Whole * static_cast<float>(i) / OtherRoutes);
        pen.Line(route[2].Position, route[3].Position, Grey);
    }
    const auto legs = CalculateStates(_settings, from, _round.FinishAirplanePoint());
    // State 0 is skipped, and the last state only ends an arrow. With i + 1 < size(), an empty
    // result can't wrap around as size() - 1 would.
    for (size_t i = 1; i + 1 < legs.size(); ++i) {
        const bool isDrop = legs[i].Id == match::EAirplaneState::Drop;
        pen.Arrow(legs[i].Position, legs[i + 1].Position, isDrop ? Green : Cyan);
        pen.Label(legs[i].Position, core::Format("{0}, until {1:F1} s", legs[i].Id, legs[i].Time), Cyan);
    }
}

} // namespace debugging
