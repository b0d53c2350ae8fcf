#pragma once

#include "battle/cameras/Cameras.h"
#include "battle/input/Controls.h"
#include "battle/players/LocalPlayer.h"
#include "battle/weapons/WeaponViews.h"

namespace battle {

/// Shows the local player's first-person arms in first-person cameras, and the whole body in all others. Ends aiming
/// when the view leaves the sights, unless the player is reloading.
class LocalPlayerArmsSwitcher final : public core::Implements<ILocalPlayerAddedListener, ICameraSwitchedListener> {
public:
    LocalPlayerArmsSwitcher(const weapons::IArmsContextDatabase& arms, IPlayerViewsVisibilityHelper& visibility,
                            PlayerControls* controls)
        : _armsContexts(arms), _visibility(visibility), _controls(controls) {}

    void OnLocalPlayerAdded(const players::PlayerAddedSignal& signal) override {
        _arms = _armsContexts.GetShared(signal.Player.EntityId);
        _arms->Type = weapons::EArmsType::Fps; // the first camera is a first-person one
    }
    void OnCameraSwitched(const CameraId& currentId, const CameraId& previousId) override;

private:
    const weapons::IArmsContextDatabase& _armsContexts;
    IPlayerViewsVisibilityHelper& _visibility;
    PlayerControls* _controls;                   // null for spectators
    std::shared_ptr<weapons::ArmsContext> _arms; // null until the local player has joined
};

} // namespace battle
