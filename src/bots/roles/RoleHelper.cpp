/*
 * Stores each role in the bot's own component and counts by scanning all bots, so a count already
 * includes a role set just before it.
 */
#include "bots/roles/RoleHelper.h"

namespace bots {

void RoleHelper::SetRole(core::EntityId bot, EBotRole role) {
    if (auto* component = _entities.TryGet<AiComponent>(bot)) {
        component->Role = role;
    }
}

int32_t RoleHelper::Count(game::EPlayerTeam team, EBotRole role) const {
    int32_t count = 0;
    for (const AiComponent& bot : _entities.Values<AiComponent>()) {
        count += bot.Role == role && players::GetCharacter(_entities, bot.EntityId).Team == team;
    }
    return count;
}

} // namespace bots
