#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/random/RandomProvider.h"
#include "inventory/AbilityControllers.h"
#include "match/GameplaySignals.h"
#include "players/auras/IAuraApplicator.h"
#include "players/signals/PlayerListeners.h"

namespace inventory {

/// Component: a player's perks, in the order they were added.
struct PassiveAbilityComponent {
    std::vector<AbilityData> Abilities;
};

/// Applies the auras of passive abilities. Also gives every player the ability "Recuperation", and brief
/// invulnerability after each spawn.
class PassiveAbilitiesController final
    : public core::Implements<IPassiveAbilitiesController, players::IPlayerAddedListener,
                              players::IPlayerEnableListener, match::IGameStartListener> {
public:
    PassiveAbilitiesController(core::EntitiesContext& entities, players::IAuraApplicator& auraApplicator,
                               const IPassiveAbilityItemsDatabase& items, core::IRandomProvider& random)
        : _entities(entities), _auraApplicator(auraApplicator), _items(items), _random(random) {}

    void AddAbility(core::EntityId playerId, const AbilityData& ability) override;
    const std::vector<AbilityData>& GetPlayerAbilities(core::EntityId playerId) const override;
    void SelectRandomAbilities(core::EntityId playerId, int32_t totalWins) override;

    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override;
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;
    /// Logs the abilities of all players.
    void OnGameStart(const match::GameStartSignal& signal) override;

private:
    /// Returns the index of a random row, weighted by ChoiceChance.
    size_t PickIndex(const std::vector<const PassiveAbilityItem*>& rows);

    core::EntitiesContext& _entities;
    players::IAuraApplicator& _auraApplicator;
    const IPassiveAbilityItemsDatabase& _items;
    core::IRandomProvider& _random;
};

} // namespace inventory
