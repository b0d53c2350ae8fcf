#pragma once

#include "game/modes/GameModeEvents.h"
#include "inventory/PointsCollection.h"

// Where the map has places for the bombs and the flag.

namespace match {

/// Null when the map has none.
class ISpawnPointsBombProvider {
public:
    virtual ~ISpawnPointsBombProvider() = default;
    virtual const game::ISpawnPointInfo* GetNext() = 0;
};

/// Null when the map has none.
class ISpawnPointsFlagProvider {
public:
    virtual ~ISpawnPointsFlagProvider() = default;
    /// Where one of the bombs was, if there were any.
    virtual const game::ISpawnPointInfo* GetRandom() = 0;
    /// For matches that are about nothing but the flag.
    virtual const game::ISpawnPointInfo* GetForCaptureMode() const = 0;
};

class GunfightSpawnPointsBombFlagProvider final
    : public core::Implements<ISpawnPointsBombProvider, ISpawnPointsFlagProvider, game::IGameModeLoadedListener> {
public:
    GunfightSpawnPointsBombFlagProvider(const game::IGameSceneConfigDataContext& map,
                                        core::INonSyncRandomProvider& random)
        : _map(map), _random(random) {}

    void OnSceneLoaded(game::EGameMode) override;
    const game::ISpawnPointInfo* GetNext() override;
    const game::ISpawnPointInfo* GetRandom() override;
    const game::ISpawnPointInfo* GetForCaptureMode() const override {
        return _forCaptureMode ? &*_forCaptureMode : nullptr;
    }

private:
    const game::IGameSceneConfigDataContext& _map;
    core::INonSyncRandomProvider& _random;
    inventory::SpawnPointCollection _points{_random, {}};
    inventory::SpawnPointCollection _bombs{_random, {}}; // those that were handed out
    std::optional<game::SpawnPointInfo> _forCaptureMode;
};

} // namespace match
