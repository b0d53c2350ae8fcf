#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "inventory/ActiveAbilities.h"
#include "inventory/Instances.h"
#include "players/registry/PlayerServices.h"
#include "weapons/AimingAssist.h"
#include "weapons/Vision.h"

namespace weapons {

/// Finds the enemies around each person's aim, and picks the main target for the aiming assist. To be picked, an enemy
/// must be the best target in three updates in a row. The main target is dropped after ten updates in a row with an
/// empty innermost zone.
class AimingZonesController final : public core::Implements<IAimingZonesController, core::IEarlyUpdatable> {
public:
    AimingZonesController(core::EntitiesContext& entities, const IPlayerSquareVision& vision,
                          const IPlayerTeamFilter& teams)
        : _entities(entities), _vision(vision), _teams(teams) {}

    void EarlyUpdate(float deltaTime) override;
    float GetHorizontalAimAngle(core::EntityId playerId) const override;
    void ClearAll(core::EntityId playerId) override;

private:
    void Refresh(core::EntityId playerId, AimingZones& zones, const inventory::WeaponInstance& weapon);
    void FillZones(core::EntityId playerId, AimingZones& zones, const inventory::WeaponInstance& weapon) const;
    void ChooseMainTarget(core::EntityId playerId, AimingZones& zones) const;
    core::EntityId FindBestTarget(core::EntityId playerId, const AimingZones& zones) const;

    core::EntitiesContext& _entities;
    const IPlayerSquareVision& _vision;
    const IPlayerTeamFilter& _teams;
    std::vector<core::EntityId> _alive; // living players in the current update
};

/// Adds aiming zones to every player except bots.
class AimingZonesFiller final : public core::Implements<players::IPlayerFiller> {
public:
    explicit AimingZonesFiller(core::EntitiesContext& entities) : _entities(entities) {}

    void OnAdded(const players::PlayerAddedSignal& signal) override {
        if (signal.Player.Type != players::EPlayerType::Bot) {
            _entities.Add(signal.Player.EntityId, std::make_shared<AimingZones>());
        }
    }
    void OnRemoved(const players::PlayerRemovedSignal& signal) override {
        _entities.Remove<AimingZones>(signal.Player.EntityId);
    }

private:
    core::EntitiesContext& _entities;
};

/// Turns off the aiming assist while an ability is about to start.
class AimingAssistAbilityBlocker final : public core::Implements<inventory::IAbilityStateChangedListener> {
public:
    explicit AimingAssistAbilityBlocker(const core::EntitiesContext& entities) : _entities(entities) {}

    void OnAbilityStateChanged(const inventory::AbilityStateChangedSignal& signal) override {
        if (auto* zones = _entities.TryGet<AimingZones>(signal.OwnerId)) {
            zones->IsAimingAssistBlockedByAbility = signal.State == inventory::EAbilityState::PreActive;
        }
    }

private:
    const core::EntitiesContext& _entities;
};

} // namespace weapons
