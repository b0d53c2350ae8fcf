#pragma once

#include "bots/AiComponent.h"
#include "core/container/Implements.h"

namespace bots {

/// Assigns roles to bots.
class IRoleHelper {
public:
    virtual ~IRoleHelper() = default;
    /// Sets a bot's role. Does nothing if the player isn't a bot.
    virtual void SetRole(core::EntityId bot, EBotRole role) = 0;
    virtual EBotRole GetRole(core::EntityId bot) const = 0;
    /// Counts the team's bots with this role, including dead ones.
    virtual int32_t Count(game::EPlayerTeam team, EBotRole role) const = 0;

    bool Has(game::EPlayerTeam team, EBotRole role) const { return Count(team, role) > 0; }
};

class RoleHelper final : public core::Implements<IRoleHelper> {
public:
    explicit RoleHelper(core::EntitiesContext& entities) : _entities(entities) {}

    void SetRole(core::EntityId bot, EBotRole role) override;
    EBotRole GetRole(core::EntityId bot) const override { return _entities.Get<AiComponent>(bot)->Role; }
    int32_t Count(game::EPlayerTeam team, EBotRole role) const override;

private:
    core::EntitiesContext& _entities;
};

} // namespace bots
