#include "weapons/aiming/TargetsInAim.h"

#include "physics/PhysTransform.h"
#include "players/character/Character.h"
#include "weapons/aiming/VisionCones.h"

namespace weapons {

bool WeaponAimingConeChecker::IsInAimingCone(core::EntityId playerId, const core::Vector3& targetPosition,
                                             bool checkObstructions) const {
    const Weapon* weapon = _entities.TryGet<Weapon>(playerId);
    if (!weapon || !weapon->WeaponInstance) {
        return false;
    }
    const core::Ray& aim = _entities.Get<players::Body>(playerId)->Aim;
    const core::Vector3 point = targetPosition + core::Vector3(0, _bodySettings.CharacterAimHeight, 0);
    return aim.Origin.distance(point) <= weapon->WeaponInstance->Distance &&
           ConeChecker::IsSphereIntersectCone(aim, weapon->Accuracy.Accuracy, point,
                                              _weaponsSettings.PlayersInAimProviderTargetRadius) &&
           (!checkObstructions || _vision.IsUnobstructed(aim.Origin, point));
}

std::vector<core::EntityId> TargetsInAimController::GetTargetsInAim(core::EntityId playerId) const {
    std::vector<core::EntityId> targets;
    if (const auto* data = _entities.TryGet<TargetsInAimData>(playerId)) {
        for (const auto& [id, isInAim] : data->TargetsVisibility) {
            if (isInAim) {
                targets.push_back(id);
            }
        }
    }
    return targets;
}

void TargetsInAimController::Update(float deltaTime) {
    _time += deltaTime;
    if (_time < _settings.PlayersInAimProviderRefreshRate) {
        return;
    }
    _time = 0;
    for (auto [id, data] : _entities.All<TargetsInAimData>()) {
        const auto& weapon = _entities.Get<Weapon>(id)->WeaponInstance;
        if (weapon && weapon->IsSupportTargetCapturing) {
            Refresh(id, data);
        }
    }
}

void TargetsInAimController::Refresh(core::EntityId playerId, TargetsInAimData& data) {
    for (auto [targetId, character] : _entities.All<players::Character>()) {
        if (targetId == playerId) {
            continue;
        }
        const core::Vector3& position = _entities.Get<physics::PhysTransform>(targetId)->Position();
        const bool isInAim = _cone.IsInAimingCone(playerId, position, true);
        if (std::exchange(data.TargetsVisibility.GetOrAdd(targetId), isInAim) != isInAim) {
            _bus.Fire(TargetInAimChangedSignal{playerId, targetId, isInAim});
        }
    }
}

void TargetsInAimController::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    // Left over if the player was enabled before and hasn't died since.
    _entities.Remove<TargetsInAimData>(signal.Player.EntityId);
    _entities.Add(signal.Player.EntityId, std::make_shared<TargetsInAimData>());
}

void TargetsInAimController::Forget(core::EntityId playerId) {
    _entities.Remove<TargetsInAimData>(playerId);
    for (TargetsInAimData& data : _entities.Values<TargetsInAimData>()) {
        data.TargetsVisibility.Remove(playerId);
    }
}

} // namespace weapons
