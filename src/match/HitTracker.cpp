/*
 * Keeps one flag per weapon attack of the local player, in separate lists for shots and melee. An
 * attack is first recorded as a miss, and damage reported later turns the newest attack with a
 * known result into a hit. Attacks that are still pending are left out of that choice.
 */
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
    const auto end = _shots.begin() + static_cast<std::ptrdiff_t>(CountKnown(_shots));
    return core::TakeLast(std::vector(_shots.begin(), end), sizeHistory);
}

size_t WeaponHitsStatisticPlayerTracker::CountKnown(const std::vector<bool>& attacks) const {
    const weapons::Weapon* hands = _weapons.TryGet(_localPlayer.EntityId());
    // Without a weapon component, nothing counts as pending.
    const auto pending = static_cast<size_t>(hands ? hands->PendingAttacks : 0);
    // With 10 attacks and 3 pending, 7 are known. The minimum keeps the unsigned result from
    // wrapping around: 2 attacks and 3 pending give 0.
    return attacks.size() - std::min(attacks.size(), pending);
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
    // Fists update this flag too, but add nothing to either list.
    _isValidateLastHit = signal.WeaponId.TargetItemId != inventory::ItemsConst::Fist;
    if (_isValidateLastHit) {
        (signal.WeaponType == inventory::EWeaponType::Melee ? _meleeAttacks : _shots).push_back(false);
    }
}

void WeaponHitsStatisticPlayerTracker::OnDamageApplied(const players::PlayerDamageSignal& signal) {
    // Damage that the player does to himself is no hit.
    if (!_localPlayer.IsLocal(signal.Damage.Dealer) || _localPlayer.IsLocal(signal.TargetId)) {
        return;
    }
    std::vector<bool>& history = signal.Damage.DamageType == inventory::EDamageType::Contact ? _meleeAttacks : _shots;
    // Damage may arrive while no attack is known, and then there is nothing to mark. Several
    // damage signals for the same attack set the same flag again, so it still counts as one hit.
    if (const size_t known = CountKnown(history); known > 0) {
        history[known - 1] = true;
    }
}

} // namespace match
