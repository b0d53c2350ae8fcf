#pragma once

#include "bots/AiComponent.h"
#include "core/container/Implements.h"

#include <functional>

namespace bots {

/// The player of this device; null when nobody plays on it.
core::EntityId FindLocalPlayer(core::EntitiesContext& entities);

/// What others ask about bots.
class IAiComponentHelper {
public:
    virtual ~IAiComponentHelper() = default;
    /// The kind of the player's ability; None for one that trees don't tell apart.
    virtual EAbilityTypeEnum GetAbilityType(core::EntityId player) const = 0;
    /// The accepted bot that is nearest to the player, who may be one itself; null when there is none.
    virtual core::EntityId FindNearestEntity(core::EntityId targetPlayer,
                                             const std::function<bool(const AiComponent&)>& predicate) const = 0;
    /// What the player brought into the match; null when that is nothing.
    virtual game::ItemId GetConsumable(core::EntityId player) const = 0;
};

class AiComponentHelper final : public core::Implements<IAiComponentHelper> {
public:
    explicit AiComponentHelper(core::EntitiesContext& entities) : _entities(entities) {}

    EAbilityTypeEnum GetAbilityType(core::EntityId player) const override;
    core::EntityId FindNearestEntity(core::EntityId targetPlayer,
                                     const std::function<bool(const AiComponent&)>& predicate) const override;
    game::ItemId GetConsumable(core::EntityId player) const override;

private:
    core::EntitiesContext& _entities;
};

} // namespace bots
