#include "match/HitTracker.h"

#include "core/collections/Collections.h"
#include "core/logging/Logger.h"
#include "inventory/ItemsConst.h"

namespace match {

std::vector<bool> WeaponHitsStatisticPlayerTracker::GetAllHistory() const {
    std::vector<bool> history = _shots;
    history.insert(history.end(), _meleeAttacks.begin(), _meleeAttacks.end());
    return history;
}

std::vector<bool> WeaponHitsStatisticPlayerTracker::GetShotsHistory(size_t sizeHistory) const {
    return core::TakeLast(_shots, sizeHistory);
}

void WeaponHitsStatisticPlayerTracker::PrintHistory() const {
    std::string lines = "AimingHistory";
    for (const bool isHit : _shots) {
        lines += core::Format("\nShoot in isHit:{0}", isHit);
    }
    core::Logger::LogWarning("{0}", lines);
}

void WeaponHitsStatisticPlayerTracker::OnWeaponAttack(const weapons::WeaponAttackSignal& signal) {
    if (!_localPlayer.IsLocal(signal.PlayerId)) {
        return;
    }
    _isValidateLastHit = signal.WeaponId.TargetItemId != inventory::ItemsConst::Fist;
    if (_isValidateLastHit) {
        (signal.WeaponType == inventory::EWeaponType::Melee ? _meleeAttacks : _shots).push_back(false);
    }
}

void WeaponHitsStatisticPlayerTracker::OnDamageApplied(const players::PlayerDamageSignal& signal) {
    if (!_localPlayer.IsLocal(signal.Damage.Dealer) || _localPlayer.IsLocal(signal.TargetId)) {
        return;
    }
    std::vector<bool>& history = signal.Damage.DamageType == inventory::EDamageType::Contact ? _meleeAttacks : _shots;
    if (!history.empty()) {
        history.back() = true;
    }
}

} // namespace match
