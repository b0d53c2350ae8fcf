#pragma once

#include "bots/AiController.h"
#include "core/random/RandomProvider.h"
#include "inventory/PointsCollection.h"
#include "players/movement/CharacterContext.h"
#include "players/movement/GlidingSettings.h"

// Where those who glide come to the ground.

namespace bots {

/// The map's places to land, in an order of each match's own.
class LandingAreas final {
public:
    LandingAreas(const game::IGameSceneConfigDataContext& map, core::IMindRandomProvider& random)
        : _map(map), _random(random) {}

    size_t Count() { return Points().Count(); }
    /// All of them different. More than there are is an error.
    std::vector<game::SpawnPointInfo> GetRandomFreePoints(size_t count);

private:
    const inventory::SpawnPointCollection& Points();

    const game::IGameSceneConfigDataContext& _map;
    core::IMindRandomProvider& _random;
    std::optional<inventory::SpawnPointCollection> _points; // once the map is there
};

/// Steers bots down, each to a place of its own. They think of nothing else until they are there.
class BotLandings final : public core::Implements<core::IEarlyUpdatable> {
public:
    BotLandings(const core::EntitiesContext& entities, const players::ICharacterContextDatabase& contexts,
                players::IPlayerInputHandler& input, IAiController& minds, LandingAreas& areas,
                const players::GlidingSettings& gliding)
        : _entities(entities), _contexts(contexts), _input(input), _minds(minds), _areas(areas), _gliding(gliding) {}

    void EarlyUpdate(float deltaTime) override;

private:
    void Steer(const players::CharacterContext& context, const core::Vector3& place, float deltaTime);
    /// As far from everybody else as there is one.
    core::Vector3 TakePlace(const core::Vector3& from);
    /// From there to the nearest player, or to where the nearest one will land.
    float DistanceToOthers(const core::Vector3& place) const;

    const core::EntitiesContext& _entities;
    const players::ICharacterContextDatabase& _contexts;
    players::IPlayerInputHandler& _input;
    IAiController& _minds;
    LandingAreas& _areas;
    const players::GlidingSettings& _gliding;
    std::optional<std::vector<game::SpawnPointInfo>> _free; // once the first one glides
    core::Dictionary<core::EntityId, core::Vector3> _places;
};

} // namespace bots
