#pragma once

#include "inventory/Inventory.h"
#include "inventory/ItemTables.h"
#include "match/RemoteEventsSender.h"
#include "players/bodies/Body.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Weapons.h"

namespace weapons {

/// Puts weapons into players' hands and removes them.
class WeaponController final : public core::Implements<IWeaponController> {
public:
    WeaponController(const IWeaponDatabase& weapons, const core::EntitiesContext& entities,
                     const inventory::IWeaponInstancesDatabase& instances,
                     const inventory::IWeaponAnimationDurationDatabase& durations, IShootingStrategyDatabase& shooting,
                     IReloadingStateStrategyDatabase& reloading, players::IPlayerBus& bus,
                     match::IRemoteEventsSender* remote)
        : _weapons(weapons),
          _entities(entities),
          _instances(instances),
          _durations(durations),
          _shooting(shooting),
          _reloading(reloading),
          _bus(bus),
          _remote(remote) {}

    void SetWeapon(core::EntityId playerId, const inventory::ItemInstanceId& weaponId) override;
    void RemoveWeapon(core::EntityId playerId) override;

private:
    void Announce(core::EntityId playerId, Weapon& weapon, std::shared_ptr<inventory::WeaponInstance> previous);

    const IWeaponDatabase& _weapons;
    const core::EntitiesContext& _entities;
    const inventory::IWeaponInstancesDatabase& _instances;
    const inventory::IWeaponAnimationDurationDatabase& _durations;
    IShootingStrategyDatabase& _shooting;
    IReloadingStateStrategyDatabase& _reloading;
    players::IPlayerBus& _bus;
    match::IRemoteEventsSender* _remote;
};

/// Makes every new player start with empty hands.
class WeaponFiller final : public core::Implements<players::IPlayerFiller> {
public:
    WeaponFiller(IWeaponDatabase& weapons, match::IRemoteEventsSender* remote) : _weapons(weapons), _remote(remote) {}

    void OnAdded(const players::PlayerAddedSignal& signal) override;
    void OnRemoved(const players::PlayerRemovedSignal& signal) override { _weapons.Remove(signal.Player.EntityId); }

private:
    IWeaponDatabase& _weapons;
    match::IRemoteEventsSender* _remote;
};

/// Provides the position of the muzzle, which has the same offset from the body for all weapons.
class WeaponMuzzleProvider final : public core::Implements<IWeaponMuzzleProvider> {
public:
    WeaponMuzzleProvider(const players::BodySettings& settings, const core::EntitiesContext& entities)
        : _settings(settings), _entities(entities) {}

    core::Vector3 GetMuzzlePosition(core::EntityId playerId) const override;

private:
    const players::BodySettings& _settings;
    const core::EntitiesContext& _entities;
};

} // namespace weapons
