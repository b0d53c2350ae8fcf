#pragma once

#include "players/registry/LocalPlayer.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/WeaponSignals.h"

#include <vector>

namespace match {

/// How well the local player aims.
class IWeaponHitsStatisticPlayerTracker {
public:
    virtual ~IWeaponHitsStatisticPlayerTracker() = default;
    /// Whether the local player's last attack was with a weapon.
    virtual bool IsValidateLastHit() const = 0;
    /// All shots and then all blows, the oldest first: whether each has hit.
    virtual std::vector<bool> GetAllHistory() const = 0;
    /// The last so many shots, or as many as there are.
    virtual std::vector<bool> GetShotsHistory(size_t sizeHistory) const = 0;
    /// Writes the shots into the log, a line for each.
    virtual void PrintHistory() const = 0;
};

class WeaponHitsStatisticPlayerTracker final
    : public core::Implements<IWeaponHitsStatisticPlayerTracker, weapons::IWeaponAttackListener,
                              players::IPlayerDamageListener> {
public:
    explicit WeaponHitsStatisticPlayerTracker(const players::ILocalPlayerProvider& localPlayer)
        : _localPlayer(localPlayer) {}

    bool IsValidateLastHit() const override { return _isValidateLastHit; }
    std::vector<bool> GetAllHistory() const override;
    std::vector<bool> GetShotsHistory(size_t sizeHistory) const override;
    void PrintHistory() const override;
    void OnWeaponAttack(const weapons::WeaponAttackSignal& signal) override;
    void OnDamageApplied(const players::PlayerDamageSignal& signal) override;

private:
    const players::ILocalPlayerProvider& _localPlayer;
    std::vector<bool> _shots;
    std::vector<bool> _blows;
    bool _isValidateLastHit = false;
};

} // namespace match
