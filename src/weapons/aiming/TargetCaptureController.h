#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "players/signals/PlayerListeners.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Aiming.h"
#include "weapons/Arms.h"
#include "weapons/TargetCapture.h"
#include "weapons/WeaponSignals.h"
#include "weapons/WeaponsSettings.h"

namespace weapons {

/// Locks on to enemies who stay in the aiming cone of a player's weapon. Starts no new captures once the number of
/// captured enemies has reached the number of rounds in the magazine.
class TargetCaptureController final
    : public core::Implements<ITargetCaptureController, core::IUpdatable, IWeaponChangedListener,
                              players::IPlayerDeadListener, players::IPlayerRemovedListener> {
public:
    TargetCaptureController(core::EntitiesContext& entities, players::IPlayerBus& bus, const WeaponsSettings& settings)
        : _entities(entities), _bus(bus), _settings(settings) {}

    bool IsSupportTargetCapturing(core::EntityId playerId) const override {
        return _entities.Has<TargetCaptureData>(playerId);
    }
    std::vector<TargetInfo> GetTargets(core::EntityId playerId) const override;
    std::vector<core::EntityId> GetTargetsWithStatus(core::EntityId playerId, ECaptureStatus status) const override;
    float GetCapturingProgress(core::EntityId playerId, core::EntityId targetId) const override;
    void ResetCapturingProgress(core::EntityId playerId, core::EntityId targetId) override;
    ECaptureStatus GetStatus(core::EntityId playerId, core::EntityId targetId) const override;
    void SetTargetInAim(core::EntityId playerId, core::EntityId targetId, bool isTargetInAim) override;
    void ClearTargets(core::EntityId playerId) override;

    void Update(float deltaTime) override;
    void OnWeaponChanged(const WeaponChangedSignal& signal) override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    void OnPlayerRemoved(const players::PlayerRemovedSignal& signal) override;

private:
    /// Returns the state of a target, or null if the player's weapon can't lock on or has never had the target in its
    /// aim.
    TargetInfo* Find(core::EntityId playerId, core::EntityId targetId) const;
    void Advance(core::EntityId playerId, TargetInfo& target, float deltaTime);
    void SetStatus(core::EntityId playerId, TargetInfo& target, ECaptureStatus status);
    void Disarm(core::EntityId playerId);

    core::EntitiesContext& _entities;
    players::IPlayerBus& _bus;
    const WeaponsSettings& _settings;
};

/// Reports to the capture controller which enemies are in a player's aiming cone, except while the player reloads or
/// aims down the sights. Reloading releases all targets, and an attack restarts the captures in progress.
class TargetInAimChangedHandler final
    : public core::Implements<ITargetInAimChangedSignalListener, IWeaponStartAttackListener, IWeaponReloadingListener,
                              IWeaponReloadedListener, IWeaponChangedListener> {
public:
    TargetInAimChangedHandler(const core::EntitiesContext& entities, ITargetCaptureController& capture,
                              const ITargetsInAimController& targets)
        : _entities(entities), _capture(capture), _targets(targets) {}

    void OnTargetInAimChanged(const TargetInAimChangedSignal& signal) override;
    void OnWeaponStartAttack(const WeaponStartAttackSignal& signal) override;
    void OnWeaponReloading(const WeaponReloadingSignal& signal) override;
    void OnWeaponReloaded(const WeaponReloadedSignal& signal) override {
        StartCapturing(signal.PlayerId, signal.Weapon.get());
    }
    void OnWeaponChanged(const WeaponChangedSignal& signal) override {
        StartCapturing(signal.PlayerId, signal.Weapon.get());
    }

private:
    /// Starts capturing all enemies who are already in the aiming cone.
    void StartCapturing(core::EntityId playerId, const inventory::WeaponInstance* weapon);
    bool CanCapture(core::EntityId playerId, core::EntityId targetId) const;

    const core::EntitiesContext& _entities;
    ITargetCaptureController& _capture;
    const ITargetsInAimController& _targets;
};

} // namespace weapons
