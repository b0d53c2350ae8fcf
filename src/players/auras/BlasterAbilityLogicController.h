#pragma once

#include "core/time/TimestampProvider.h"
#include "inventory/AbilityControllers.h"
#include "players/character/Character.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Explosions.h"

namespace players {

/// Rewards one player for explosions that reach several enemies: every kill by the same explosion after the first
/// heals, and hitting two within a second shortens the cooldown of the ability.
class BlasterAbilityLogicController {
public:
    BlasterAbilityLogicController(inventory::IActiveAbilitiesController& abilities, IPlayerBusSubscriber& playerBus,
                                  weapons::IExplosionBusSubscriber& explosionBus, const core::ITimeProvider& time,
                                  ICharacterController& characterController)
        : _abilities(abilities),
          _playerBus(playerBus),
          _explosionBus(explosionBus),
          _time(time),
          _characterController(characterController) {}

    /// Begins to watch.
    void Init(core::EntityId ownerId, const Character& character, const inventory::PassiveAbilityItem& row);
    void Clear() { _watch.End(); }

private:
    struct Hit {
        core::EntityId Target;
        double Time = 0; // seconds
    };

    void OnExplosion(const weapons::ExplosionSignal& signal);
    void OnPlayerDead(const PlayerDeadSignal& signal);
    void OnDamageApplied(const PlayerDamageSignal& signal);
    bool IsByLatestExplosive(const DamageEntry& damage) const;

    inventory::IActiveAbilitiesController& _abilities;
    IPlayerBusSubscriber& _playerBus;
    weapons::IExplosionBusSubscriber& _explosionBus;
    const core::ITimeProvider& _time;
    ICharacterController& _characterController;
    core::Lifetime _watch;
    core::EntityId _ownerId;
    const Character* _character = nullptr;
    inventory::ItemInstanceId _explosiveId = inventory::ItemInstanceId::None();
    float _healthRegain = 0;    // a share of the maximum
    float _abilityCooldown = 0; // the share of a whole cooldown that is taken off
    int32_t _kills = 0;         // by the latest explosion
    std::optional<Hit> _lastHit;
};

} // namespace players
