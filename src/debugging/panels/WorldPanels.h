#pragma once

#include "battle/cameras/CameraControllers.h"
#include "debugging/DebugTools.h"
#include "debugging/GizmoSerializer.h"

// Panels for entities, players, physics and gizmos.

namespace debugging {

/// Switches each gizmo: off, on for the selected player, or on for all players.
class GizmosDebugPanel final : public core::Extends<ADebugPanel> {
public:
    GizmosDebugPanel(const core::List<IDebugGizmo>& gizmos, GizmoSerializer& serializer);

    std::string Name() const override { return "Gizmos"; }
    void OnGui(Gui& gui) override;

private:
    const core::List<IDebugGizmo>& _gizmos;
    GizmoSerializer& _serializer;
};

/// Switches to a camera behind the player's shoulder. Does nothing if the player has no visible body.
void ViewByCamera(const core::EntitiesContext& entities, core::EntityId player, battle::TpsCameraController& shoulder,
                  battle::ICameraSwitchController& cameras);

} // namespace debugging
