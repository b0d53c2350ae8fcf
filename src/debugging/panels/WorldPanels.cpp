#include "debugging/panels/WorldPanels.h"

#include "battle/players/BodyView.h"
#include "battle/players/LocalPlayer.h"
#include "debugging/panels/Panel.h"
#include "debugging/panels/Panels.h"
#include "match/GameplayStatistics.h"
#include "physics/PhysEngine.h"
#include "physics/binding/PhysViewSync.h"
#include "platform/ui/Style.h"
#include "players/character/Character.h"

#include <btBulletDynamicsCommon.h>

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

void ViewByCamera(const core::EntitiesContext& entities, core::EntityId player, battle::TpsCameraController& shoulder,
                  battle::ICameraSwitchController& cameras) {
    if (const auto* body = entities.TryGet<battle::BodyView>(player); body && body->BodyObject) {
        shoulder.Attach(*body->BodyObject);
        cameras.SetCamera(Tps, false);
    }
}

namespace {

/// All entities with the kinds of their components.
struct Entities {
    void operator()(Gui& gui, const core::EntitiesContext& context) const {
        const auto& entities = context.GetDebugInfo();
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
};

/// How everybody fares. A press follows that player with the camera.
struct Players {
    void operator()(Gui& gui, core::EntitiesContext& entities, const battle::ILocalPlayerProvider& localPlayer,
                    const battle::ILocalPlayerTeamProvider& team, battle::ICameraSwitchController& cameras,
                    battle::TpsCameraController& shoulder) const {
        if (gui.Button("Back to FPS")) {
            cameras.SetCamera(Fps, false);
        }
        const game::EPlayerTeam ownTeam = team.GetTeam();
        for (const auto [id, entry] : entities.All<match::StatisticsEntry>()) {
            const auto* character = entities.TryGet<players::Character>(id);
            if (!character) {
                continue;
            }
            const bool isLocal = localPlayer.IsLocal(id);
            const bool isMate = ownTeam != game::EPlayerTeam::None && character->Team == ownTeam;
            const Gui::Group tint = gui.Tint(isLocal  ? platform::Style::Raised
                                             : isMate ? platform::Color{0.1f, 0.25f, 0.6f}
                                                      : platform::Color{0.5f, 0.12f, 0.1f});
            if (gui.Button(core::Format("{0}: {1} {2:F0}/{3:F0} K: {4} D: {5} A: {6}", isLocal ? "P" : "B",
                                        character->Status, character->Health, character->Armor, entry.Kills,
                                        entry.Deaths, entry.Assists))) {
                ViewByCamera(entities, id, shoulder, cameras);
            }
        }
    }
};

/// How much the physics world has to do.
struct Physics {
    void operator()(Gui& gui, physics::PhysEngine& engine, const physics::PhysViewSync& views) const {
        const btDynamicsWorld& world = engine.World().NativeWorld();
        const btDispatcherInfo& dispatch = const_cast<btDynamicsWorld&>(world).getDispatchInfo();
        const auto tell = [&](const char* title, const auto& value) {
            gui.Label(core::Format("{0}: {1}", title, value));
        };
        tell("NumCollisionObjects", world.getNumCollisionObjects());
        tell("CountViews", views.CountViews());
        tell("CountViewsToSync", views.CountViewsToSync());
        tell("CountViewsInDictionary", views.CountViews()); // there is one table
        tell("NumManifolds", world.getDispatcher()->getNumManifolds());
        tell("NumOverlappingPairs", const_cast<btDynamicsWorld&>(world).getPairCache()->getNumOverlappingPairs());
        tell("NumConstraints", world.getNumConstraints());
        tell("DispatchFunc",
             dispatch.m_dispatchFunc == btDispatcherInfo::DISPATCH_CONTINUOUS ? "Continuous" : "Discrete");
        tell("EnableSpu", dispatch.m_enableSPU);
        tell("StepCount", dispatch.m_stepCount);
        tell("TimeStep", dispatch.m_timeStep);
        tell("UseContinuous", dispatch.m_useContinuous);
        tell("UseEpa", dispatch.m_useEpa);
        tell("AllowedCcdPenetration", dispatch.m_allowedCcdPenetration);
        tell("EnableSatConvex", dispatch.m_enableSatConvex);
        tell("TimeOfImpact", dispatch.m_timeOfImpact);
        tell("ConvexConservativeDistanceThreshold", dispatch.m_convexConservativeDistanceThreshold);
        tell("UseConvexConservativeDistanceUtil", dispatch.m_useConvexConservativeDistanceUtil);
    }
};

} // namespace

void AddWorldPanels(core::Container& match) {
    AddPanel<Entities>(match, "Entities");
    AddPanel<Players>(match, "Players");
    match.Bind<GizmosDebugPanel>();
    AddPanel<Physics>(match, "Physics");
}

} // namespace debugging
