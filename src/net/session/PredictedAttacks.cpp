#include "net/session/PredictedAttacks.h"

#include "weapons/Weapons.h"

namespace net {

using players::EInputCommand;

bool PredictedAttacks::DecidesOn(EInputCommand command) const {
    using enum EInputCommand;
    if (!_self.IsPredicted()) {
        return false;
    }
    if (command == FirePress || command == Attack) {
        // Without any rounds, the player draws the other weapon, which the server must do as well.
        const auto& gun = _entities.Get<weapons::Weapon>(_localPlayer.EntityId())->WeaponInstance;
        return !gun || HasAmmoInMagazine(gun.get()) || gun->MagazineStorage > 0;
    }
    return command == SetFireWeaponMode;
}

void PredictedAttacks::Update(const PlayerClientDataDto& aim) {
    auto* hands = _entities.TryGet<weapons::Weapon>(_localPlayer.EntityId());
    if (!_self.IsPredicted()) {
        if (hands) { // otherwise, a shot from the frame in which the player died would be reported after the respawn
            _latest.number = hands->AttackCount.value_or(_latest.number);
        }
        return _unreported.clear();
    }
    const int32_t now = _clock.TimeStamp();
    weapons::Weapon& weapon = *hands;
    weapon.AttackCount = weapon.AttackCount.value_or(_latest.number);
    if (const int32_t count = *weapon.AttackCount - _latest.number; count > 0) {
        _unreported.insert(_unreported.end(), static_cast<size_t>(count), now);
        _latest = {*weapon.AttackCount, now, aim};
    }
    std::erase_if(_unreported, [&](int32_t time) { return time > now || !_self.MayBeUnanswered(time); });
    if (!_self.MayBeUnanswered(_lastReport) &&
        !_self.HasRecentCommand({EInputCommand::Aim, EInputCommand::ChangeWeapon})) {
        _uncounted = 0; // the magazine hasn't changed, e.g. because the player holds a melee weapon
    }
    CountUnreported();
}

void PredictedAttacks::CountUnreported() {
    if (auto* weapon = _entities.TryGet<weapons::Weapon>(_localPlayer.EntityId())) {
        weapon->PendingAttacks = static_cast<int32_t>(_unreported.size());
        weapon->UnreportedAttacks = weapon->PendingAttacks + _uncounted;
    }
}

void PredictedAttacks::OnRecord(const EntityRecord& record) {
    const bool isAttack = std::holds_alternative<CommandDtoS2C>(record) && _self.IsAlreadyApplied(record);
    if (isAttack && !_unreported.empty()) {
        _unreported.pop_front();
        ++_uncounted;
        _lastReport = _clock.TimeStamp();
        CountUnreported();
    }
}

} // namespace net
