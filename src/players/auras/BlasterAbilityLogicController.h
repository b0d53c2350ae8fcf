#pragma once

#include "core/time/TimestampProvider.h"
#include "inventory/AbilityControllers.h"
#include "players/character/Character.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Explosions.h"

namespace players {

/// Rewards a player for explosions with several victims. Each kill after the first by the same explosion heals the
/// player. Hitting two different targets within a second, one of which may be the player, shortens the ability's
/// cooldown.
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

    /// Starts watching for explosions, hits and kills.
    void Init(core::EntityId ownerId, const Character& character, const inventory::PassiveAbilityItem& row);
    void Clear() { _watch.End(); }

private:
    struct Hit {
        core::EntityId Target;
        double Time = 0; // time of the hit, in seconds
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
    float _healthRegain = 0;    // fraction of the maximum health that each further kill by the same explosive restores
    float _abilityCooldown = 0; // fraction of the full cooldown that is subtracted when an explosive hits two players
    int32_t _kills = 0;         // kills by the latest explosion
    std::optional<Hit> _lastHit;
};

} // namespace players
