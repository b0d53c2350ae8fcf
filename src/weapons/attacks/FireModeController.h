#pragma once

#include "core/mediation/Updatables.h"
#include "match/GameplaySignals.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerListeners.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Aiming.h"
#include "weapons/Arms.h"
#include "weapons/Attacks.h"
#include "weapons/Weapons.h"

namespace weapons {

/// Attacks while the fire button is held.
class ManualFireModeStrategy final : public core::Implements<IFireModeStrategy> {
public:
    explicit ManualFireModeStrategy(IPlayerArmsHelper& arms) : _arms(arms) {}

    void OnFireUpdate(core::EntityId playerId, bool fire, float deltaTime) override;

private:
    IPlayerArmsHelper& _arms;
};

/// Attacks automatically while an enemy is under the crosshair, after a delay that depends on the weapon. Weapons that
/// don't support this are fired manually.
class AutoFireModeStrategy final : public core::Implements<IFireModeStrategy> {
public:
    AutoFireModeStrategy(IPlayerArmsHelper& arms, const IWeaponDatabase& weapons)
        : _arms(arms), _weapons(weapons), _manual(arms) {}

    void OnFireUpdate(core::EntityId playerId, bool fire, float deltaTime) override;
    void StopFire(core::EntityId playerId) override;
    void OnTarget(core::EntityId playerId) override;

private:
    IPlayerArmsHelper& _arms;
    const IWeaponDatabase& _weapons;
    ManualFireModeStrategy _manual;
    float _delay = 0;                  // delay before automatic fire, in seconds
    std::optional<float> _secondsLeft; // remaining delay; nullopt if no enemy is under the crosshair
};

/// Starts attacks when a player presses the fire button or, in automatic mode, aims at an enemy.
class FireModeController final
    : public core::Implements<IFireModeController, core::IUpdatable, players::IPlayerFiller, IDamageableRaycastListener,
                              players::IPlayerDeadListener, match::IGameOverListener> {
public:
    FireModeController(IPlayerArmsHelper& arms, const IWeaponDatabase& weapons, const IDamageableHelper& damageables,
                       players::IPlayerBus& bus)
        : _arms(arms), _weapons(weapons), _damageables(damageables), _bus(bus) {}

    void FirePress(core::EntityId playerId) override;
    bool IsAutoFireModeSupported(core::EntityId playerId) const override;
    void SetFireMode(core::EntityId playerId, EWeaponFireMode fireMode) override;
    EWeaponFireMode GetFireMode(core::EntityId playerId) const override;

    void Update(float deltaTime) override;
    void OnAdded(const players::PlayerAddedSignal& signal) override;
    void OnRemoved(const players::PlayerRemovedSignal&) override {}
    void OnDamageableUnderRay(core::EntityId playerId, core::EntityId damageableId, float distance) override;
    void OnDamageableExitRay(core::EntityId playerId, core::EntityId damageableId) override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    void OnGameOver(const match::GameOverSignal& signal) override;

private:
    FireModeModel& Of(core::EntityId playerId) const { return _weapons.Get(playerId)->FireModeModel; }
    std::unique_ptr<IFireModeStrategy> Create(EWeaponFireMode fireMode);

    IPlayerArmsHelper& _arms;
    const IWeaponDatabase& _weapons;
    const IDamageableHelper& _damageables;
    players::IPlayerBus& _bus;
    bool _isEnabled = true;
};

} // namespace weapons
