#pragma once

#include "core/config/JsonRange.h"
#include "core/entities/EntitiesContext.h"
#include "core/ids/IdGenerator.h"
#include "game/ids/ItemId.h"
#include "match/modes/GunfightSpawnPoints.h"
#include "physics/IPhysCreator.h"
#include "weapons/Explosions.h"

#include <boost/describe.hpp>

namespace match {

/// The bombs on the map of a gunfight. They explode when the flag phase begins.
struct GunfightBombsSettings {
    static constexpr core::JsonRange Ranges[] = {{"BombCount", 0, 100}};

    int32_t BombCount = 0;
    game::ItemId ItemId;  // the explosive
    std::string Template; // template for the bomb's physics object
};
BOOST_DESCRIBE_STRUCT(GunfightBombsSettings, (), (BombCount, ItemId, Template))

/// Component: a bomb on the map.
struct Bomb {
    bool IsPutted = false; // placed, and not yet exploded or removed
    game::ItemId ExplosiveItemId;
};

class IGunfightBombsManager {
public:
    virtual ~IGunfightBombsManager() = default;
    virtual void Create() = 0;
    virtual void BlowUp() = 0;
    /// Removes the bombs without an explosion.
    virtual void Remove() = 0;
};

class GunfightBombsManager final : public core::Implements<IGunfightBombsManager> {
public:
    GunfightBombsManager(core::EntitiesContext& entities, core::IIdGenerator& ids, physics::IPhysCreator& creator,
                         ISpawnPointsBombProvider& spawnPoints, weapons::IExplosionsController& explosions,
                         const GunfightBombsSettings& settings)
        : _entities(entities),
          _ids(ids),
          _creator(creator),
          _spawnPoints(spawnPoints),
          _explosions(explosions),
          _settings(settings) {}

    void Create() override;
    void BlowUp() override;
    void Remove() override;

private:
    /// Removes all placed bombs from the map, and calls `callback` with each bomb and its position.
    template <class F>
    void RemovePlaced(F callback);

    core::EntitiesContext& _entities;
    core::IIdGenerator& _ids;
    physics::IPhysCreator& _creator;
    ISpawnPointsBombProvider& _spawnPoints;
    weapons::IExplosionsController& _explosions;
    const GunfightBombsSettings& _settings;
};

} // namespace match
