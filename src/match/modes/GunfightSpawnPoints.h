#pragma once

#include "game/modes/GameModeEvents.h"
#include "inventory/PointsCollection.h"

// The places for bombs and the flag on the map.

namespace match {

/// Provides places for bombs, or null if the map has none.
class ISpawnPointsBombProvider {
public:
    virtual ~ISpawnPointsBombProvider() = default;
    virtual const game::ISpawnPointInfo* GetNext() = 0;
};

/// Provides places for the flag, or null if the map has none.
class ISpawnPointsFlagProvider {
public:
    virtual ~ISpawnPointsFlagProvider() = default;
    /// Returns the position for the flag: where a random bomb is, or any bomb spawn point if there are no bombs.
    virtual const game::ISpawnPointInfo* GetRandom() = 0;
    /// Returns the place for the flag in matches that only the flag decides.
    virtual const game::ISpawnPointInfo* GetForCaptureMode() const = 0;
};

/// Chooses the places for the bombs and the flag at random when the match begins, except the one for GetForCaptureMode,
/// which the map defines. All participants get the same ones.
class GunfightSpawnPointsBombFlagProvider final
    : public core::Implements<ISpawnPointsBombProvider, ISpawnPointsFlagProvider, game::IGameModeLoadedListener> {
public:
    GunfightSpawnPointsBombFlagProvider(const game::IGameSceneConfigDataContext& map, core::IRandomProvider& random)
        : _map(map), _random(random) {}

    void OnSceneLoaded(game::EGameMode) override;
    const game::ISpawnPointInfo* GetNext() override;
    const game::ISpawnPointInfo* GetRandom() override;
    const game::ISpawnPointInfo* GetForCaptureMode() const override {
        return _forCaptureMode ? &*_forCaptureMode : nullptr;
    }

private:
    const game::IGameSceneConfigDataContext& _map;
    core::IRandomProvider& _random;
    inventory::SpawnPointCollection _points{_random, {}};
    std::vector<game::SpawnPointInfo> _bombs; // places that have been used for bombs
    size_t _flag = 0; // random number that selects the flag's place, modulo the number of places
    std::optional<game::SpawnPointInfo> _forCaptureMode;
};

} // namespace match
