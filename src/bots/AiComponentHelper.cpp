/*
 * Answers questions about players from the components they have at that moment, and stores no
 * results of its own. Optional components, such as an ability or a consumable, may be missing and
 * then give None or a null id. The search for the nearest bot instead requires that the target has
 * a transform.
 */
#include "bots/AiComponentHelper.h"

#include "core/text/EnumName.h"
#include "inventory/ActiveAbilities.h"
#include "physics/PhysTransform.h"
#include "weapons/Consumables.h"

namespace bots {

core::EntityId FindLocalPlayer(core::EntitiesContext& entities) {
    for (auto [id, player] : entities.All<players::Player>()) {
        if (player.Type == players::EPlayerType::Local) {
            return id;
        }
    }
    return core::EntityId::Null;
}

EAbilityTypeEnum AiComponentHelper::GetAbilityType(core::EntityId player) const {
    const auto* ability = _entities.TryGet<inventory::ActiveAbility>(player);
    // Matches the ability's id with the enumerators by name, so an ability counts as None until an
    // enumerator has exactly its name.
    return ability ? core::EnumFromName<EAbilityTypeEnum>(ability->Id.ToText()).value_or(EAbilityTypeEnum::None)
                   : EAbilityTypeEnum::None;
}

core::EntityId AiComponentHelper::FindNearestEntity(core::EntityId targetPlayer,
                                                    const std::function<bool(const AiComponent&)>& predicate) const {
    const core::Vector3& target = _entities.Get<physics::PhysTransform>(targetPlayer)->Position();
    core::EntityId best;
    float nearest = std::numeric_limits<float>::max();
    for (auto [id, bot] : _entities.All<AiComponent>()) {
        const float distance = bot.Transform->Position().distance2(target);
        // The predicate runs only for bots nearer than the best so far, so it must not count on
        // seeing every bot. Of two bots at the same distance, the first one wins.
        if (distance < nearest && predicate(bot)) {
            best = id;
            nearest = distance;
        }
    }
    return best;
}

game::ItemId AiComponentHelper::GetConsumable(core::EntityId player) const {
    const auto* consumable = _entities.TryGet<weapons::Consumable>(player);
    return consumable ? consumable->ConsumableId : game::ItemId();
}

} // namespace bots
