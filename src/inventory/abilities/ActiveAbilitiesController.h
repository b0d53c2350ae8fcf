#pragma once

#include "core/mediation/Updatables.h"
#include "inventory/AbilityControllers.h"
#include "inventory/abilities/ActiveAbilitySystem.h"
#include "match/RemoteEventsSender.h"
#include "players/signals/PlayerListeners.h"
#include "players/signals/PlayerSignalBus.h"

namespace inventory {

/// Runs the active abilities of all players: a wind-up, if the ability has one, then the effect, then the cooldown.
class ActiveAbilitiesController final
    : public core::Implements<IActiveAbilitiesController, core::IUpdatable, players::IPlayerDeadListener,
                              players::IPlayerEnableListener, players::IPlayerRemovedListener> {
public:
    /// Throws if there are two systems for one ability.
    ActiveAbilitiesController(core::EntitiesContext& entities, players::IPlayerBus& bus,
                              const core::List<IActiveAbilitySystem>& systems, const IAbilityItemsDatabase& items,
                              players::ICharacterController& characterController,
                              match::IRemoteEventsSender* remoteEventsSender);

    void SelectAbility(core::EntityId playerId, const AbilityData& ability) override;
    void GiveAbility(core::EntityId playerId, const AbilityData& ability) override;
    bool IsAbilitySelect(core::EntityId playerId) const override { return _entities.Has<ActiveAbility>(playerId); }
    EAbilityState GetAbilityState(core::EntityId playerId) const override;
    void UseAbility(core::EntityId playerId) override;
    bool CanUseAbility(core::EntityId playerId) const override;
    void SetAbilityState_Network(core::EntityId playerId, EAbilityState state, float secondsLeft) override;
    void DeactivateAbility(core::EntityId playerId) override;
    void CooldownAbility(core::EntityId playerId) override;
    void CompleteCooldownForAbility(core::EntityId playerId) override;
    void ReduceCooldown(core::EntityId playerId, float multiplier) override;
    float ModifyDamage(core::EntityId dealerId, core::EntityId targetId, float baseDamage,
                       const core::Vector3& hitOrigin, EDamageType damageType) override;

    void Update(float deltaTime) override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    /// Copies the cost of the player's ability into the character's model, where it is compared with the charge.
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;
    void OnPlayerRemoved(const players::PlayerRemovedSignal& signal) override;

private:
    IActiveAbilitySystem& SystemOf(const ActiveAbility& ability) const { return *_systems.At(ability.Id); }
    /// Returns the system of the player's ability while the ability is active, otherwise null.
    const IActiveAbilitySystem* FindActiveSystem(core::EntityId playerId) const;
    bool IsBot(core::EntityId playerId) const;
    float GetActionTime(core::EntityId playerId, const ActiveAbility& ability) const;
    float GetCooldownTime(core::EntityId playerId, const ActiveAbility& ability) const;
    /// Returns how long the ability will take to be ready if it is in this state for another `secondsLeft`.
    float SecondsUntilReady(core::EntityId playerId, const ActiveAbility& ability, EAbilityState state,
                            float secondsLeft) const;

    void RemoveComponents(core::EntityId playerId);
    void Begin(core::EntityId playerId, ActiveAbility& ability, bool hasWindUp);
    void Advance(core::EntityId playerId, ActiveAbility& ability, float deltaTime);
    void EndEffect(core::EntityId playerId, ActiveAbility& ability);

    void EnterPreActive(core::EntityId playerId, ActiveAbility& ability);
    void EnterActive(core::EntityId playerId, ActiveAbility& ability);
    void EnterCooldown(core::EntityId playerId, ActiveAbility& ability);
    void EnterReady(core::EntityId playerId, ActiveAbility& ability, bool byDeactivation);
    static void Set(ActiveAbility& ability, EAbilityState state, float seconds);
    void FireStateChange(core::EntityId playerId, EAbilityState state, bool byDeactivation = false);
    /// Passes the ability's state on to other devices and recordings that replicate the match.
    void Announce(core::EntityId playerId);

    core::EntitiesContext& _entities;
    players::IPlayerBus& _bus;
    const IAbilityItemsDatabase& _items;
    players::ICharacterController& _characterController;
    match::IRemoteEventsSender* _remoteEventsSender;
    core::Dictionary<AbilityId, IActiveAbilitySystem*> _systems;
    std::vector<core::EntityId> _inUse; // players whose ability isn't ready; a member only to reuse its memory
};

} // namespace inventory
