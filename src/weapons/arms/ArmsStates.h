#pragma once

#include "core/time/TimestampProvider.h"
#include "game/online/NetworkHelper.h"
#include "inventory/ActiveAbilities.h"
#include "inventory/ItemTables.h"
#include "players/Animators.h"
#include "players/movement/CharacterContext.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Arms.h"
#include "weapons/Weapons.h"

namespace weapons {

using players::IAnimatorController;

template <EArmsState State>
class AArmsState : public core::Implements<IArmsState> {
public:
    EArmsState Id() const final { return State; }
    void Enter(ArmsContext&) override {}
    void Exit(ArmsContext&) override {}
};

/// The hands are between two weapons or actions.
class EmptyHandsState final : public core::Extends<AArmsState<EArmsState::EmptyHands>> {
public:
    explicit EmptyHandsState(const game::INetworkHelper& network) : _network(network) {}

    void Enter(ArmsContext& context) override;
    EArmsState Update(ArmsContext& context, float deltaTime) override;

private:
    /// Whether to wait, because the server may still report why a replicated player's hands were emptied.
    bool IsWaitingForServer(ArmsContext& context, float deltaTime) const;

    const game::INetworkHelper& _network;
};

/// Holsters the weapon. This is faster if the player has just been hit, if the magazine is empty, or if the weapon has
/// none.
class SheathingState final : public core::Extends<AArmsState<EArmsState::Sheathing>> {
public:
    SheathingState(const ArmsSettings& settings, const core::ITimeProvider& time, players::IPlayerBus& bus,
                   IAnimatorController* animator)
        : _settings(settings), _time(time), _bus(bus), _animator(animator) {}

    void Enter(ArmsContext& context) override;
    void Exit(ArmsContext& context) override;
    EArmsState Update(ArmsContext& context, float deltaTime) override;

private:
    bool IsHurried(const ArmsContext& context) const;

    const ArmsSettings& _settings;
    const core::ITimeProvider& _time;
    players::IPlayerBus& _bus;
    IAnimatorController* _animator;
};

/// Draws the chosen weapon. If it is gone, draws another one, or raises the fists.
class UnsheathingState final : public core::Extends<AArmsState<EArmsState::Unsheathing>> {
public:
    UnsheathingState(const ArmsSettings& settings, IWeaponController& weapons, IAnimatorController* animator)
        : _settings(settings), _weapons(weapons), _animator(animator) {}

    void Enter(ArmsContext& context) override;
    EArmsState Update(ArmsContext& context, float deltaTime) override;

private:
    const ArmsSettings& _settings;
    IWeaponController& _weapons;
    IAnimatorController* _animator;
};

/// The player has no weapon. Ends when there is one to draw, or when another action needs the hands.
class FistsState final : public core::Extends<AArmsState<EArmsState::Fists>> {
public:
    EArmsState Update(ArmsContext& context, float deltaTime) override;
};

class ArmedState final : public core::Extends<AArmsState<EArmsState::Armed>> {
public:
    ArmedState(const ArmsSettings& settings, const game::INetworkHelper& network, IAimingHelper& aiming,
               IPlayerArmsHelper& arms, const IPlayerWeaponHelper& weapons,
               const players::ICharacterContextDatabase& characters, IAnimatorController* animator)
        : _settings(settings),
          _network(network),
          _aiming(aiming),
          _arms(arms),
          _weapons(weapons),
          _characters(characters),
          _animator(animator) {}

    void Enter(ArmsContext& context) override;
    EArmsState Update(ArmsContext& context, float deltaTime) override;

private:
    EArmsState UpdateIdle(ArmsContext& context, bool isSprinting, float deltaTime);
    /// Returns Attack, or the state to enter instead if the magazine is empty.
    EArmsState ChooseAttack(const ArmsContext& context);
    bool TryToSelectOtherWeapon(core::EntityId playerId);

    const ArmsSettings& _settings;
    const game::INetworkHelper& _network;
    IAimingHelper& _aiming;
    IPlayerArmsHelper& _arms;
    const IPlayerWeaponHelper& _weapons;
    const players::ICharacterContextDatabase& _characters;
    IAnimatorController* _animator;
};

class AttackState final : public core::Extends<AArmsState<EArmsState::Attack>> {
public:
    AttackState(IAimingHelper& aiming, const IPlayerWeaponHelper& weapons, players::IPlayerBus& bus)
        : _aiming(aiming), _weapons(weapons), _bus(bus) {}

    void Enter(ArmsContext& context) override;
    void Exit(ArmsContext& context) override;
    EArmsState Update(ArmsContext& context, float deltaTime) override;

private:
    EArmsState ContinueAttack(ArmsContext& context, float deltaTime);

    IAimingHelper& _aiming;
    const IPlayerWeaponHelper& _weapons;
    players::IPlayerBus& _bus;
};

/// The weapon is empty. Lasts until the player gets ammunition, makes a melee attack, puts the weapon away or loses it.
class OutOfAmmoState final : public core::Extends<AArmsState<EArmsState::OutOfAmmo>> {
public:
    OutOfAmmoState(IAimingHelper& aiming, const IPlayerWeaponHelper& weapons, IAnimatorController* animator)
        : _aiming(aiming), _weapons(weapons), _animator(animator) {}

    void Enter(ArmsContext& context) override;
    EArmsState Update(ArmsContext& context, float deltaTime) override;

private:
    IAimingHelper& _aiming;
    const IPlayerWeaponHelper& _weapons;
    IAnimatorController* _animator;
};

class ReloadingState final : public core::Extends<AArmsState<EArmsState::Reloading>> {
public:
    ReloadingState(IAimingHelper& aiming, players::IPlayerBus& bus) : _aiming(aiming), _bus(bus) {}

    void Enter(ArmsContext& context) override;
    void Exit(ArmsContext& context) override;
    EArmsState Update(ArmsContext& context, float deltaTime) override;

private:
    IAimingHelper& _aiming;
    players::IPlayerBus& _bus;
};

/// Empties the hands after their weapon has been dropped, and selects the remaining weapon.
class ThrowingState final : public core::Extends<AArmsState<EArmsState::Throwing>> {
public:
    ThrowingState(IWeaponController& weapons, IPlayerArmsHelper& arms) : _weapons(weapons), _arms(arms) {}

    void Enter(ArmsContext& context) override;
    EArmsState Update(ArmsContext&, float) override { return EArmsState::EmptyHands; }

private:
    IWeaponController& _weapons;
    IPlayerArmsHelper& _arms;
};

class AbilityState final : public core::Extends<AArmsState<EArmsState::Ability>> {
public:
    AbilityState(core::EntitiesContext& entities, const inventory::IAbilityItemsDatabase& abilities,
                 IAnimatorController* animator)
        : _entities(entities), _abilities(abilities), _animator(animator) {}

    void Enter(ArmsContext& context) override;
    EArmsState Update(ArmsContext& context, float deltaTime) override;

private:
    core::EntitiesContext& _entities;
    const inventory::IAbilityItemsDatabase& _abilities;
    IAnimatorController* _animator;
};

class ConsumableState final : public core::Extends<AArmsState<EArmsState::UseConsumable>> {
public:
    ConsumableState(core::EntitiesContext& entities, const inventory::IConsumableItemsDatabase& items,
                    IAnimatorController* animator)
        : _entities(entities), _items(items), _animator(animator) {}

    void Enter(ArmsContext& context) override;
    EArmsState Update(ArmsContext& context, float deltaTime) override;
    void Exit(ArmsContext& context) override;

private:
    core::EntitiesContext& _entities;
    const inventory::IConsumableItemsDatabase& _items;
    IAnimatorController* _animator;
};

} // namespace weapons
