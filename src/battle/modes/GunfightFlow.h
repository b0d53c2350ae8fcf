#pragma once

#include "battle/hud/Phases.h"
#include "battle/input/Controls.h"
#include "match/modes/Gunfight.h"

namespace battle {

/// When the flag has been raised, lowers the local player's sights, and switches the HUD to the flag phase. Dead
/// players see this phase after their respawn.
class ClientGameProcessCaptureFlagState final : public core::Implements<match::IClientGameProcessCaptureFlagState> {
public:
    ClientGameProcessCaptureFlagState(PlayerControls& controls, IRespawnPanelController& respawnPanel)
        : _controls(controls), _respawnPanel(respawnPanel) {}

    void Enter(match::GameplayContext&) override {
        _controls.Send(players::EInputCommand::Aim, 0);
        _respawnPanel.Activate(EPanelsFsmState::GunfightCaptureFlag);
    }

private:
    PlayerControls& _controls;
    IRespawnPanelController& _respawnPanel;
};

} // namespace battle
