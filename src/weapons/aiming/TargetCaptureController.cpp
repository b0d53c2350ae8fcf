#include "weapons/aiming/TargetCaptureController.h"

#include "physics/PhysTransform.h"
#include "players/character/Character.h"
#include "weapons/Weapons.h"

namespace weapons {

using core::EntityId;

static bool LocksOn(const inventory::WeaponInstance* weapon) {
    return weapon && weapon->IsSupportTargetCapturing;
}

TargetInfo* TargetCaptureController::Find(EntityId playerId, EntityId targetId) const {
    auto* data = _entities.TryGet<TargetCaptureData>(playerId);
    return data ? data->Targets.Find(targetId) : nullptr;
}

std::vector<TargetInfo> TargetCaptureController::GetTargets(EntityId playerId) const {
    std::vector<TargetInfo> targets;
    if (const auto* data = _entities.TryGet<TargetCaptureData>(playerId)) {
        for (const auto& [id, target] : data->Targets) {
            targets.push_back(target);
        }
    }
    return targets;
}

std::vector<EntityId> TargetCaptureController::GetTargetsWithStatus(EntityId playerId, ECaptureStatus status) const {
    std::vector<EntityId> targets;
    if (const auto* data = _entities.TryGet<TargetCaptureData>(playerId)) {
        for (const auto& [id, target] : data->Targets) {
            if (target.Status == status) {
                targets.push_back(id);
            }
        }
    }
    return targets;
}

float TargetCaptureController::GetCapturingProgress(EntityId playerId, EntityId targetId) const {
    const TargetInfo* target = Find(playerId, targetId);
    return target ? target->CapturingTime / _settings.TargetCaptureTime : 0;
}

void TargetCaptureController::ResetCapturingProgress(EntityId playerId, EntityId targetId) {
    if (TargetInfo* target = Find(playerId, targetId)) {
        target->CapturingTime = 0;
    }
}

ECaptureStatus TargetCaptureController::GetStatus(EntityId playerId, EntityId targetId) const {
    const TargetInfo* target = Find(playerId, targetId);
    return target ? target->Status : ECaptureStatus::Empty;
}

void TargetCaptureController::SetTargetInAim(EntityId playerId, EntityId targetId, bool isTargetInAim) {
    auto* data = _entities.TryGet<TargetCaptureData>(playerId);
    if (targetId.IsNull() || !data) {
        return;
    }
    if (isTargetInAim && !data->Targets.Has(targetId)) {
        data->Targets.Add(targetId, {.PlayerId = targetId});
    }
    TargetInfo* target = data->Targets.Find(targetId);
    if (!target || target->Status == ECaptureStatus::Captured) {
        return;
    }
    if (!isTargetInAim) {
        return SetStatus(playerId, *target, ECaptureStatus::Empty);
    }
    const auto captured = GetTargetsWithStatus(playerId, ECaptureStatus::Captured).size();
    const auto rounds = static_cast<size_t>(_entities.Get<Weapon>(playerId)->WeaponInstance->MagazineAmount);
    SetStatus(playerId, *target, captured < rounds ? ECaptureStatus::Capturing : ECaptureStatus::Problems);
}

void TargetCaptureController::SetStatus(EntityId playerId, TargetInfo& target, ECaptureStatus status) {
    if (target.Status == status) {
        return;
    }
    target.CapturingTime = 0;
    target.Status = status;
    target.Transform =
        status == ECaptureStatus::Captured ? _entities.GetShared<physics::PhysTransform>(target.PlayerId) : nullptr;
    _bus.Fire(TargetCaptureStatusChangedSignal{playerId, target.PlayerId, status});
}

void TargetCaptureController::Update(float deltaTime) {
    for (auto [id, data] : _entities.All<TargetCaptureData>()) {
        for (auto& [targetId, target] : data.Targets) {
            Advance(id, target, deltaTime);
        }
    }
}

void TargetCaptureController::Advance(EntityId playerId, TargetInfo& target, float deltaTime) {
    if (target.Status == ECaptureStatus::Capturing) {
        target.CapturingTime += deltaTime;
        if (target.CapturingTime >= _settings.TargetCaptureTime) {
            SetStatus(playerId, target, ECaptureStatus::Captured);
        }
    } else if (target.Status == ECaptureStatus::Captured) {
        const core::Vector3& position = _entities.Get<physics::PhysTransform>(playerId)->Position();
        const float range = _entities.Get<Weapon>(playerId)->WeaponInstance->Distance;
        if (target.Transform->Position().distance(position) > range) {
            SetStatus(playerId, target, ECaptureStatus::Empty);
        }
    }
}

void TargetCaptureController::OnWeaponChanged(const WeaponChangedSignal& signal) {
    Disarm(signal.PlayerId);
    if (LocksOn(signal.Weapon.get())) {
        _entities.Add(signal.PlayerId, std::make_shared<TargetCaptureData>());
    }
}

void TargetCaptureController::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    const EntityId dead = signal.Player.EntityId;
    Disarm(dead);
    for (auto [id, data] : _entities.All<TargetCaptureData>()) {
        if (TargetInfo* target = data.Targets.Find(dead)) {
            SetStatus(id, *target, ECaptureStatus::Empty);
        }
    }
}

void TargetCaptureController::OnPlayerRemoved(const players::PlayerRemovedSignal& signal) {
    const EntityId removed = signal.Player.EntityId;
    Disarm(removed);
    for (auto [id, data] : _entities.All<TargetCaptureData>()) {
        if (TargetInfo* target = data.Targets.Find(removed)) {
            SetStatus(id, *target, ECaptureStatus::Empty);
            data.Targets.Remove(removed);
        }
    }
}

void TargetCaptureController::Disarm(EntityId playerId) {
    ClearTargets(playerId);
    _entities.Remove<TargetCaptureData>(playerId);
}

void TargetCaptureController::ClearTargets(EntityId playerId) {
    if (auto* data = _entities.TryGet<TargetCaptureData>(playerId)) {
        for (auto& [id, target] : data->Targets) {
            SetStatus(playerId, target, ECaptureStatus::Empty);
        }
    }
}

void TargetInAimChangedHandler::OnTargetInAimChanged(const TargetInAimChangedSignal& signal) {
    const auto* arms = _entities.TryGet<ArmsContext>(signal.PlayerId);
    const bool isReloading = arms && arms->CurrentState == EArmsState::Reloading;
    if (!isReloading && CanCapture(signal.PlayerId, signal.TargetId)) {
        _capture.SetTargetInAim(signal.PlayerId, signal.TargetId, signal.InAim);
    }
}

bool TargetInAimChangedHandler::CanCapture(EntityId playerId, EntityId targetId) const {
    const Weapon* weapon = _entities.TryGet<Weapon>(playerId);
    const auto* player = _entities.TryGet<players::Character>(playerId);
    const auto* target = _entities.TryGet<players::Character>(targetId);
    return weapon && !weapon->WasAiming && player && target && IsAlive(*target) && !IsFriend(*player, *target);
}

void TargetInAimChangedHandler::OnWeaponStartAttack(const WeaponStartAttackSignal& signal) {
    if (!LocksOn(signal.Weapon.get())) {
        return;
    }
    for (const EntityId target : _capture.GetTargetsWithStatus(signal.PlayerId, ECaptureStatus::Capturing)) {
        _capture.ResetCapturingProgress(signal.PlayerId, target);
    }
}

void TargetInAimChangedHandler::OnWeaponReloading(const WeaponReloadingSignal& signal) {
    if (LocksOn(signal.Weapon.get())) {
        _capture.ClearTargets(signal.PlayerId);
    }
}

void TargetInAimChangedHandler::StartCapturing(EntityId playerId, const inventory::WeaponInstance* weapon) {
    if (!LocksOn(weapon)) {
        return;
    }
    for (const EntityId target : _targets.GetTargetsInAim(playerId)) {
        if (CanCapture(playerId, target)) {
            _capture.SetTargetInAim(playerId, target, true);
        }
    }
}

} // namespace weapons
