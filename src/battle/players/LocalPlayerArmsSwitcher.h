#pragma once

#include "battle/cameras/Cameras.h"
#include "battle/input/Controls.h"
#include "battle/players/LocalPlayer.h"
#include "battle/weapons/WeaponViews.h"

namespace battle {

/// Shows the local player's own arms to who looks through its eyes, and its body to who doesn't.
class LocalPlayerArmsSwitcher final : public core::Implements<ILocalPlayerAddedListener, ICameraSwitchedListener> {
public:
    LocalPlayerArmsSwitcher(const weapons::IArmsContextDatabase& arms, IPlayerViewsVisibilityHelper& visibility,
                            PlayerControls* controls)
        : _armsContexts(arms), _visibility(visibility), _controls(controls) {}

    void OnLocalPlayerAdded(const players::PlayerAddedSignal& signal) override {
        _arms = _armsContexts.GetShared(signal.Player.EntityId);
        _arms->Type = weapons::EArmsType::Fps; // as the first camera
    }
    void OnCameraSwitched(const CameraId& currentId, const CameraId& previousId) override;

private:
    const weapons::IArmsContextDatabase& _armsContexts;
    IPlayerViewsVisibilityHelper& _visibility;
    PlayerControls* _controls;                   // absent where one only watches
    std::shared_ptr<weapons::ArmsContext> _arms; // null until the local player is there
};

} // namespace battle
