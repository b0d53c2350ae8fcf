#pragma once

#include "inventory/Instances.h"
#include "match/RemoteEventsSender.h"
#include "players/movement/CharacterContext.h"
#include "weapons/Arms.h"
#include "weapons/Weapons.h"

namespace weapons {

class PlayerArmsHelper final : public core::Implements<IPlayerArmsHelper> {
public:
    PlayerArmsHelper(const IArmsContextDatabase& arms, const players::ICharacterContextDatabase& characters,
                     const IPlayerWeaponHelper& weapons, const inventory::IWeaponInstancesDatabase& instances,
                     match::IRemoteEventsSender* remote)
        : _arms(arms), _characters(characters), _weapons(weapons), _instances(instances), _remote(remote) {}

    void Attack(core::EntityId playerId, bool uninterruptedBurst) override;
    void PrepareReportedAttack(core::EntityId playerId, int32_t number) override;
    void QuickAttack(core::EntityId playerId) override;
    bool CanQuickAttack(core::EntityId playerId) const override;
    bool IsAttackState(core::EntityId playerId) const override;
    bool IsReloadingState(core::EntityId playerId) const override;
    bool TryToSelectNextWeapon(core::EntityId playerId) override;
    bool TryToSelectWeapon(core::EntityId playerId, int32_t index) override;
    bool TryToSelectWeapon(core::EntityId playerId, const inventory::ItemInstanceId& weaponId) override;
    bool IsWeaponSelectionState(core::EntityId playerId) const override;
    bool IsOutOfAmmoState(core::EntityId playerId) const override;
    bool TryToThrowWeapon(core::EntityId playerId, const inventory::ItemInstanceId& weaponId) override;
    void ChangeAiming(core::EntityId playerId) override;
    void SetAiming(core::EntityId playerId, bool isAiming) override;
    void StartReload(core::EntityId playerId) override;

private:
    /// Returns the state of a player's hands; throws if the player doesn't exist.
    ArmsContext& Of(core::EntityId playerId) const;
    void StopSprint(core::EntityId playerId);

    const IArmsContextDatabase& _arms;
    const players::ICharacterContextDatabase& _characters;
    const IPlayerWeaponHelper& _weapons;
    const inventory::IWeaponInstancesDatabase& _instances;
    match::IRemoteEventsSender* _remote;
};

} // namespace weapons
