#pragma once

#include "battle/cameras/CameraControllers.h"
#include "debugging/DebugTools.h"
#include "debugging/GizmoSerializer.h"

// What there is in a match, and what of it is drawn.

namespace debugging {

/// Chooses which drawings there are: off, for the selected player, or for all.
class GizmosDebugPanel final : public core::Extends<ADebugPanel> {
public:
    GizmosDebugPanel(const core::List<IDebugGizmo>& gizmos, GizmoSerializer& serializer);

    std::string Name() const override { return "Gizmos"; }
    void OnGui(Gui& gui) override;

private:
    const core::List<IDebugGizmo>& _gizmos;
    GizmoSerializer& _serializer;
};

/// Looks over the player's shoulder. Nothing happens for who has no body to be seen.
void ViewByCamera(const core::EntitiesContext& entities, core::EntityId player, battle::TpsCameraController& shoulder,
                  battle::ICameraSwitchController& cameras);

} // namespace debugging
