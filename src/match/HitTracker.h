#pragma once

#include "players/registry/LocalPlayer.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/WeaponSignals.h"
#include "weapons/Weapons.h"

#include <vector>

namespace match {

/// Records which of the local player's attacks hit.
class IWeaponHitsStatisticPlayerTracker {
public:
    virtual ~IWeaponHitsStatisticPlayerTracker() = default;
    /// Whether the local player's last attack was with a weapon, and not with bare fists or the butt of a gun.
    virtual bool IsValidateLastHit() const = 0;
    /// Returns whether each attack with a weapon hit: first all shots, then all melee attacks, each from oldest to
    /// newest. Attacks with fists or the butt of a gun aren't listed, but if one of them hits, the last melee attack in
    /// the list counts as a hit.
    virtual std::vector<bool> GetAllHistory() const = 0;
    /// Returns whether each of the last `sizeHistory` shots hit. The list is shorter if the player has fired fewer.
    /// Online, it leaves out shots that the server hasn't reported yet.
    virtual std::vector<bool> GetShotsHistory(size_t sizeHistory) const = 0;
    /// Logs all shots, one per line.
    virtual void PrintHistory() const = 0;
};

class WeaponHitsStatisticPlayerTracker final
    : public core::Implements<IWeaponHitsStatisticPlayerTracker, weapons::IWeaponAttackListener,
                              players::IPlayerDamageListener> {
public:
    WeaponHitsStatisticPlayerTracker(const players::ILocalPlayerProvider& localPlayer,
                                     const weapons::IWeaponDatabase& weapons)
        : _localPlayer(localPlayer), _weapons(weapons) {}

    bool IsValidateLastHit() const override { return _isValidateLastHit; }
    std::vector<bool> GetAllHistory() const override;
    std::vector<bool> GetShotsHistory(size_t sizeHistory) const override;
    void PrintHistory() const override;
    void OnWeaponAttack(const weapons::WeaponAttackSignal& signal) override;
    void OnDamageApplied(const players::PlayerDamageSignal& signal) override;

private:
    /// Returns how many of these attacks have a known result.
    size_t CountKnown(const std::vector<bool>& attacks) const;

    const players::ILocalPlayerProvider& _localPlayer;
    const weapons::IWeaponDatabase& _weapons;
    std::vector<bool> _shots;
    std::vector<bool> _meleeAttacks;
    bool _isValidateLastHit = false;
};

} // namespace match
