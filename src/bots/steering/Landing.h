#pragma once

#include "bots/AiController.h"
#include "inventory/SpawnPointProviders.h"
#include "players/movement/CharacterContext.h"
#include "players/movement/GlidingSettings.h"

// Where those who glide come to the ground.

namespace bots {

/// Steers bots down, each to a place of its own. They think of nothing else until they are there.
class BotLandings final : public core::Implements<core::IEarlyUpdatable> {
public:
    BotLandings(const core::EntitiesContext& entities, const players::ICharacterContextDatabase& contexts,
                players::IPlayerInputHandler& input, IAiController& ai,
                inventory::SpawnPointProviderPlayerController& areas,
                inventory::SpawnPointProviderItemBoxController& boxes, const players::GlidingSettings& gliding)
        : _entities(entities),
          _contexts(contexts),
          _input(input),
          _ai(ai),
          _areas(areas),
          _boxes(boxes),
          _gliding(gliding) {}

    void EarlyUpdate(float deltaTime) override;

private:
    void Steer(const players::CharacterContext& context, const core::Vector3& place, float deltaTime);
    /// Chooses a place as far from everybody else as there is one, or else where something lies.
    core::Vector3 TakePlace(const core::Vector3& from);
    /// The distance from a place to the nearest player, or to where the nearest one will land.
    float DistanceToOthers(const core::Vector3& place) const;

    const core::EntitiesContext& _entities;
    const players::ICharacterContextDatabase& _contexts;
    players::IPlayerInputHandler& _input;
    IAiController& _ai;
    inventory::SpawnPointProviderPlayerController& _areas;
    inventory::SpawnPointProviderItemBoxController& _boxes;
    const players::GlidingSettings& _gliding;
    std::optional<std::vector<game::SpawnPointInfo>> _free; // once the first one glides
    core::Dictionary<core::EntityId, core::Vector3> _places;
};

} // namespace bots
