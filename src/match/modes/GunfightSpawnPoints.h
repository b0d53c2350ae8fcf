#pragma once

#include "game/modes/GameModeEvents.h"
#include "inventory/PointsCollection.h"

// Where the map has places for the bombs and the flag.

namespace match {

/// The places of the bombs; null when the map has none.
class ISpawnPointsBombProvider {
public:
    virtual ~ISpawnPointsBombProvider() = default;
    virtual const game::ISpawnPointInfo* GetNext() = 0;
};

/// The places of the flag; null when the map has none.
class ISpawnPointsFlagProvider {
public:
    virtual ~ISpawnPointsFlagProvider() = default;
    /// The place of one of the bombs, if there were any.
    virtual const game::ISpawnPointInfo* GetRandom() = 0;
    /// The flag's place in matches that are about nothing else.
    virtual const game::ISpawnPointInfo* GetForCaptureMode() const = 0;
};

/// Draws all places when the match begins, and alike for everybody.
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
    std::vector<game::SpawnPointInfo> _bombs; // those that were handed out
    size_t _flag = 0;                         // which of them, round and round
    std::optional<game::SpawnPointInfo> _forCaptureMode;
};

} // namespace match
