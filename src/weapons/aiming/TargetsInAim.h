#pragma once

#include "core/mediation/Updatables.h"
#include "players/bodies/Body.h"
#include "players/signals/PlayerListeners.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Aiming.h"
#include "weapons/Vision.h"
#include "weapons/Weapons.h"
#include "weapons/WeaponsSettings.h"

namespace weapons {

class WeaponAimingConeChecker final : public core::Implements<IWeaponAimingConeChecker> {
public:
    WeaponAimingConeChecker(const core::EntitiesContext& entities, const IVisionLineRayCast& vision,
                            const WeaponsSettings& weaponsSettings, const players::BodySettings& bodySettings)
        : _entities(entities), _vision(vision), _weaponsSettings(weaponsSettings), _bodySettings(bodySettings) {}

    bool IsInAimingCone(core::EntityId playerId, const core::Vector3& targetPosition,
                        bool checkObstructions) const override;

private:
    const core::EntitiesContext& _entities;
    const IVisionLineRayCast& _vision;
    const WeaponsSettings& _weaponsSettings;
    const players::BodySettings& _bodySettings;
};

/// Tracks which players are in the aiming cones of weapons that can lock on.
class TargetsInAimController final
    : public core::Implements<ITargetsInAimController, core::IUpdatable, players::IPlayerEnableListener,
                              players::IPlayerDeadListener, players::IPlayerRemovedListener> {
public:
    TargetsInAimController(core::EntitiesContext& entities, const IWeaponAimingConeChecker& cone,
                           players::IPlayerBus& bus, const WeaponsSettings& settings)
        : _entities(entities), _cone(cone), _bus(bus), _settings(settings) {}

    std::vector<core::EntityId> GetTargetsInAim(core::EntityId playerId) const override;
    void Update(float deltaTime) override;
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override { Forget(signal.Player.EntityId); }
    void OnPlayerRemoved(const players::PlayerRemovedSignal& signal) override { Forget(signal.Player.EntityId); }

private:
    void Forget(core::EntityId playerId);
    void Refresh(core::EntityId playerId, TargetsInAimData& data);

    core::EntitiesContext& _entities;
    const IWeaponAimingConeChecker& _cone;
    players::IPlayerBus& _bus;
    const WeaponsSettings& _settings;
    float _time = 0; // seconds since the last refresh
};

} // namespace weapons
