/*
 * Fills a bot's loot memory in two steps: Look gathers the visible items, then Choose picks among
 * them. Refresh has to keep this order, because Choose reads what Look stored. All results go into
 * the memory of the bot that is passed in, so the sensor itself holds nothing about a particular
 * bot.
 */
#pragma once

#include "bots/senses/LootMemory.h"
#include "bots/senses/Sensors.h"
#include "core/time/TimestampProvider.h"

namespace bots {

/// Sees nearby loot, and chooses one item of each kind. Ignores loot that has only just appeared.
class LootVisionAiSensor final : public core::Implements<IAiSensor> {
public:
    LootVisionAiSensor(core::EntitiesContext& entities, const inventory::IItemLootHelper& loot,
                       const weapons::IVisionLineRayCast& line, const players::BodySettings& bodies,
                       const AiSettings& settings, const core::ITimeStampProvider& clock)
        : _entities(entities), _loot(loot), _line(line), _bodies(bodies), _settings(settings), _clock(clock) {}

    void Refresh(AiComponent& owner) override;

private:
    void Look(const AiComponent& owner, LootMemory& memory);
    void Choose(const AiComponent& owner, LootMemory& memory) const;

    core::EntitiesContext& _entities;
    const inventory::IItemLootHelper& _loot;
    const weapons::IVisionLineRayCast& _line;
    const players::BodySettings& _bodies;
    // Holds the delay during which new loot is ignored.
    const AiSettings& _settings;
    const core::ITimeStampProvider& _clock;
};

} // namespace bots
