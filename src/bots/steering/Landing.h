#pragma once

#include "bots/AiController.h"
#include "inventory/SpawnPointProviders.h"
#include "players/movement/CharacterContext.h"
#include "players/movement/GlidingSettings.h"

// How gliding bots land.

namespace bots {

/// Steers gliding bots down, each to its own place. Their normal AI is stopped until they have landed.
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
    void Steer(const players::CharacterContext& context, const core::Vector3& landingPoint, float deltaTime);
    /// Chooses the free place farthest from all other players. If none are left, chooses a place with items or, on maps
    /// without any, the ground right below the bot.
    core::Vector3 ChooseLandingPoint(const core::Vector3& from);
    /// Returns the distance from a landing point to the nearest player. Gliding bots count as if they had already
    /// reached their own landing points. Those that haven't chosen one yet are left out.
    float DistanceToOthers(const core::Vector3& landingPoint) const;

    const core::EntitiesContext& _entities;
    const players::ICharacterContextDatabase& _contexts;
    players::IPlayerInputHandler& _input;
    IAiController& _ai;
    inventory::SpawnPointProviderPlayerController& _areas;
    inventory::SpawnPointProviderItemBoxController& _boxes;
    const players::GlidingSettings& _gliding;
    // Landing places that no bot has chosen; nullopt until the first bot glides.
    std::optional<std::vector<game::SpawnPointInfo>> _free;
    core::Dictionary<core::EntityId, core::Vector3> _landingPoints;
};

} // namespace bots
