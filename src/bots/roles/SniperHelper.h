#pragma once

#include "bots/AiComponent.h"
#include "bots/Autopilot.h"
#include "core/collections/Collections.h"
#include "core/container/Implements.h"
#include "inventory/PointsOfInterest.h"
#include "players/signals/PlayerListeners.h"

namespace bots {

class ISniperAiHelper {
public:
    virtual ~ISniperAiHelper() = default;
    /// Returns the sniper position nearest to `position`. If a bot already uses it, even this one, tries a random
    /// position instead, and returns null if that is in use too. The bot gives up its previous position.
    virtual const game::ISpawnPointInfo* GetPrioritySniperPoint(core::EntityId bot, const core::Vector3& position) = 0;
    /// Returns the bot's sniper position, or null if it has none.
    virtual const game::ISpawnPointInfo* PerchOf(core::EntityId bot) const = 0;
};

class SniperAiHelper final
    : public core::Implements<ISniperAiHelper, players::IPlayerDeadListener, IBotControlListener> {
public:
    SniperAiHelper(const core::EntitiesContext& entities, const inventory::ISniperPointsOfInterestProvider& points)
        : _entities(entities), _points(points) {}

    const game::ISpawnPointInfo* GetPrioritySniperPoint(core::EntityId bot, const core::Vector3& position) override;
    const game::ISpawnPointInfo* PerchOf(core::EntityId bot) const override {
        return core::GetValueOrDefault(_perches, bot);
    }

    void OnPlayerDead(const players::PlayerDeadSignal& signal) override { _perches.Remove(signal.Player.EntityId); }
    void OnBotControlEnded(core::EntityId bot) override { _perches.Remove(bot); }

private:
    bool IsTaken(const game::ISpawnPointInfo* point) const;

    const core::EntitiesContext& _entities;
    const inventory::ISniperPointsOfInterestProvider& _points;
    core::Dictionary<core::EntityId, const game::ISpawnPointInfo*> _perches; // each bot's sniper position; may be null
};

} // namespace bots
