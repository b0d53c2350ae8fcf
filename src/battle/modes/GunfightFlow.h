#pragma once

#include "battle/hud/Phases.h"
#include "battle/players/LocalPlayer.h"
#include "match/modes/Gunfight.h"
#include "weapons/Arms.h"

namespace battle {

/// The flag goes up: nobody looks through a scope any more, and a new life leads back here.
class ClientGameProcessCaptureFlagState final : public core::Implements<match::IClientGameProcessCaptureFlagState> {
public:
    ClientGameProcessCaptureFlagState(const ILocalPlayerProvider& localPlayer, weapons::IAimingHelper& aiming,
                                      IPanelsFsm& panels, IRespawnPanelController& respawnPanel)
        : _localPlayer(localPlayer), _aiming(aiming), _panels(panels), _respawnPanel(respawnPanel) {}

    void Enter(match::GameplayContext&) override {
        if (!_localPlayer.EntityId().IsNull()) {
            _aiming.StopAiming(_localPlayer.EntityId());
        }
        _respawnPanel.Activate(EPanelsFsmState::GunfightCaptureFlag);
        _panels.Switch(EPanelsFsmState::GunfightCaptureFlag);
    }

private:
    const ILocalPlayerProvider& _localPlayer;
    weapons::IAimingHelper& _aiming;
    IPanelsFsm& _panels;
    IRespawnPanelController& _respawnPanel;
};

} // namespace battle
