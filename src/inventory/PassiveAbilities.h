#pragma once

#include "core/container/Implements.h"
#include "inventory/SharedData.h"
#include "players/auras/IAuraApplicator.h"
#include "players/signals/PlayerListeners.h"

namespace inventory {

class AbilityItemsDatabase final : public core::Implements<IAbilityItemsDatabase> {
public:
    explicit AbilityItemsDatabase(const SharedData& data) : _items(data.AbilityItemProvider.Items) {}

    const AbilityItem* GetAbility(const AbilityId& id, int32_t level) const override;

private:
    const std::vector<AbilityItem>& _items;
};

class PassiveAbilityItemsDatabase final : public core::Implements<IPassiveAbilityItemsDatabase> {
public:
    explicit PassiveAbilityItemsDatabase(const SharedData& data) : _items(data.PassiveAbilityItemProvider.Items) {}

    const PassiveAbilityItem* GetPassiveAbility(const AbilityId& id, int32_t level) const override;

private:
    const std::vector<PassiveAbilityItem>& _items;
};

/// Puts the auras of passive abilities on their players. Everybody recuperates, and is protected after a spawn.
class PassiveAbilitiesController final
    : public core::Implements<players::IPlayerAddedListener, players::IPlayerEnableListener> {
public:
    explicit PassiveAbilitiesController(players::IAuraApplicator& auraApplicator) : _auraApplicator(auraApplicator) {}

    void AddAbility(core::EntityId player, const AbilityData& data);

    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override;
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;

private:
    players::IAuraApplicator& _auraApplicator;
};

} // namespace inventory
