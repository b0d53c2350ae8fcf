#include "battle/players/LocalPlayerArmsSwitcher.h"

#include "weapons/Weapons.h"

namespace battle {

void LocalPlayerArmsSwitcher::OnCameraSwitched(const CameraId& currentId, const CameraId& previousId) {
    if (!_arms) {
        return;
    }
    _arms->Type = CameraIds::IsFps(currentId) ? weapons::EArmsType::Fps : weapons::EArmsType::Tps;
    _visibility.UpdateVisibility(_arms->PlayerId, _arms->Type);

    const auto isPlain = [](const CameraId& id) { return id == CameraIds::Fps || id == CameraIds::Tps; };
    const bool wasInSights = CameraIds::IsFps(previousId) && previousId != CameraIds::Fps;
    // Reloading also takes the view out of the sights, but doesn't end aiming: the player continues to aim afterwards.
    const bool isOver = isPlain(currentId) &&
                        (isPlain(previousId) || (wasInSights && _arms->CurrentState != weapons::EArmsState::Reloading));
    if (_controls && _arms->Weapon->WasAiming && isOver) {
        _controls->Send(players::EInputCommand::Aim, 0);
    }
}

} // namespace battle
