#pragma once

#include "core/entities/EntitiesContext.h"
#include "match/SoundControllerProxy.h"
#include "players/Animators.h"
#include "weapons/Arms.h"
#include "weapons/Weapons.h"

namespace weapons {

/// Replaces the whole magazine. A shot can interrupt the reload before the old magazine is out, or after the new one is
/// in.
class ReloadingStateRifleStrategy final : public core::Implements<IReloadingStateStrategy> {
public:
    /// Remaining time when the old magazine is removed, as a fraction of the reload time.
    static constexpr float LeftWhenMagazineRemoved = 0.85f;

    ReloadingStateRifleStrategy(IPlayerWeaponHelper& weapons, players::IAnimatorController* animator)
        : _weapons(weapons), _animator(animator) {}

    void Enter(ArmsContext& context) override;
    void Exit(ArmsContext& context) override;
    EArmsState Update(ArmsContext& context, float deltaTime) override;

private:
    IPlayerWeaponHelper& _weapons;
    players::IAnimatorController* _animator;
};

/// Reloads shell by shell. A shot can interrupt the reload at any time; the shells loaded so far stay in the magazine.
class ReloadingStateShotgunStrategy final : public core::Implements<IReloadingStateStrategy> {
public:
    ReloadingStateShotgunStrategy(const core::EntitiesContext& entities, IPlayerWeaponHelper& weapons,
                                  players::IAnimatorController* animator, match::ISoundControllerProxy* sounds)
        : _entities(entities), _weapons(weapons), _animator(animator), _sounds(sounds) {}

    void Enter(ArmsContext& context) override;
    EArmsState Update(ArmsContext& context, float deltaTime) override;

private:
    void Play(const char* sound, core::EntityId playerId);

    const core::EntitiesContext& _entities;
    IPlayerWeaponHelper& _weapons;
    players::IAnimatorController* _animator;
    match::ISoundControllerProxy* _sounds;
};

/// For melee weapons, which have nothing to reload. Ends at once.
class EmptyReloadingStateStrategy final : public core::Implements<IReloadingStateStrategy> {
public:
    void Enter(ArmsContext&) override {}
    EArmsState Update(ArmsContext&, float) override { return EArmsState::Armed; }
};

class ReloadingStateStrategyDatabase final : public core::Implements<IReloadingStateStrategyDatabase> {
public:
    ReloadingStateStrategyDatabase(ReloadingStateRifleStrategy& rifle, ReloadingStateShotgunStrategy& shotgun,
                                   EmptyReloadingStateStrategy& empty)
        : _rifle(rifle), _shotgun(shotgun), _empty(empty) {}

    IReloadingStateStrategy& Get(inventory::EWeaponType weaponType) override;

private:
    ReloadingStateRifleStrategy& _rifle;
    ReloadingStateShotgunStrategy& _shotgun;
    EmptyReloadingStateStrategy& _empty;
};

} // namespace weapons
