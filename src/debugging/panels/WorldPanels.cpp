#include "debugging/panels/WorldPanels.h"

#include "battle/players/BodyView.h"
#include "match/GameplayStatistics.h"
#include "platform/ui/Style.h"
#include "players/character/Character.h"

namespace debugging {

using battle::CameraIds::Fps;
using battle::CameraIds::Tps;

GizmosDebugPanel::GizmosDebugPanel(const core::List<IDebugGizmo>& gizmos, GizmoSerializer& serializer)
    : _gizmos(gizmos), _serializer(serializer) {
    for (IDebugGizmo& gizmo : _gizmos) {
        _serializer.LoadGizmo(gizmo);
    }
}

void GizmosDebugPanel::OnGui(Gui& gui) {
    constexpr float SwitchWidth = 70;
    for (IDebugGizmo& gizmo : _gizmos) {
        const Gui::Group row = gui.Row();
        gui.Label(gizmo.Name(), PanelWidth - 2 * SwitchWidth - 10);
        const bool isEnabled = gui.ButtonToggle("Drawn", gizmo.Enabled, SwitchWidth);
        const bool isForAll = gui.ButtonToggle("For all", gizmo.DrawAllPlayers, SwitchWidth);
        if (isEnabled != gizmo.Enabled || isForAll != gizmo.DrawAllPlayers) {
            gizmo.Enabled = isEnabled;
            gizmo.DrawAllPlayers = isForAll;
            _serializer.SaveGizmo(gizmo);
        }
    }
}

void EntitiesDebugPanel::OnGui(Gui& gui) {
    const auto& entities = _entities.GetDebugInfo();
    gui.Label(core::Format("<b>Entities ({0})</b>", entities.Count()));
    for (const auto& [id, components] : entities) {
        const Gui::Group row = gui.Row();
        {
            const Gui::Group column = gui.Column(100);
            gui.Label(id.ToText(), 100);
            gui.Label(core::Format("{0} components", components.size()), 100);
        }
        const Gui::Group names = gui.Column(0);
        for (const auto& component : components) {
            gui.Label(core::TypeName(component.type));
        }
    }
}

void ViewByCamera(const core::EntitiesContext& entities, core::EntityId player, battle::TpsCameraController& shoulder,
                  battle::ICameraSwitchController& cameras) {
    if (const auto* body = entities.TryGet<battle::BodyView>(player); body && body->BodyObject) {
        shoulder.Attach(*body->BodyObject);
        cameras.SetCamera(Tps, false);
    }
}

void PlayersDebugPanel::OnGui(Gui& gui) {
    if (gui.Button("Back to FPS")) {
        _cameras.SetCamera(Fps, false);
    }
    const game::EPlayerTeam ownTeam = _team.GetTeam();
    for (const auto [id, entry] : _entities.All<match::StatisticsEntry>()) {
        const auto* character = _entities.TryGet<players::Character>(id);
        if (!character) {
            continue;
        }
        const bool isLocal = _localPlayer.IsLocal(id);
        const bool isMate = ownTeam != game::EPlayerTeam::None && character->Team == ownTeam;
        const Gui::Group tint = gui.Tint(isLocal  ? platform::Style::Raised
                                         : isMate ? platform::Color{0.1f, 0.25f, 0.6f}
                                                  : platform::Color{0.5f, 0.12f, 0.1f});
        if (gui.Button(core::Format("{0}: {1} {2:F0}/{3:F0} K: {4} D: {5} A: {6}", isLocal ? "P" : "B",
                                    character->Status, character->Health, character->Armor, entry.Kills, entry.Deaths,
                                    entry.Assists))) {
            ViewByCamera(_entities, id, _shoulder, _cameras);
        }
    }
}

} // namespace debugging
