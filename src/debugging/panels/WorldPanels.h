#pragma once

#include "battle/cameras/CameraControllers.h"
#include "battle/players/LocalPlayer.h"
#include "debugging/DebugTools.h"
#include "debugging/GizmoSerializer.h"

// What there is in a match, and what of it is drawn.

namespace debugging {

/// Which drawings there are: off, for the selected player, or for all.
class GizmosDebugPanel final : public core::Extends<ADebugPanel> {
public:
    GizmosDebugPanel(const core::List<IDebugGizmo>& gizmos, GizmoSerializer& serializer);

    std::string Name() const override { return "Gizmos"; }
    void OnGui(Gui& gui) override;

private:
    const core::List<IDebugGizmo>& _gizmos;
    GizmoSerializer& _serializer;
};

/// All entities with the kinds of their components.
class EntitiesDebugPanel final : public core::Extends<ADebugPanel> {
public:
    explicit EntitiesDebugPanel(const core::EntitiesContext& entities) : _entities(entities) {}

    std::string Name() const override { return "Entities"; }
    void OnGui(Gui& gui) override;

private:
    const core::EntitiesContext& _entities;
};

/// Over the player's shoulder. Nothing happens for who has no body to be seen.
void ViewByCamera(const core::EntitiesContext& entities, core::EntityId player, battle::TpsCameraController& shoulder,
                  battle::ICameraSwitchController& cameras);

/// How everybody fares. A press follows that player with the camera.
class PlayersDebugPanel final : public core::Extends<ADebugPanel> {
public:
    PlayersDebugPanel(core::EntitiesContext& entities, const battle::ILocalPlayerProvider& localPlayer,
                      const battle::ILocalPlayerTeamProvider& team, battle::ICameraSwitchController& cameras,
                      battle::TpsCameraController& shoulder)
        : _entities(entities), _localPlayer(localPlayer), _team(team), _cameras(cameras), _shoulder(shoulder) {}

    std::string Name() const override { return "Players"; }
    void OnGui(Gui& gui) override;

private:
    core::EntitiesContext& _entities;
    const battle::ILocalPlayerProvider& _localPlayer;
    const battle::ILocalPlayerTeamProvider& _team;
    battle::ICameraSwitchController& _cameras;
    battle::TpsCameraController& _shoulder;
};

} // namespace debugging
