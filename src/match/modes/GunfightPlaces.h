#pragma once

#include "core/modes/GameModeEvents.h"
#include "inventory/PointsCollection.h"

// Where the map has places for the bombs and the flag.

namespace match {

/// Null when the map has none.
class ISpawnPointsBombProvider {
public:
    virtual ~ISpawnPointsBombProvider() = default;
    virtual const core::ISpawnPointInfo* GetNext() = 0;
};

/// Null when the map has none.
class ISpawnPointsFlagProvider {
public:
    virtual ~ISpawnPointsFlagProvider() = default;
    /// Where one of the bombs was, if there were any.
    virtual const core::ISpawnPointInfo* GetRandom() = 0;
    /// For matches that are about nothing but the flag.
    virtual const core::ISpawnPointInfo* GetForCaptureMode() const = 0;
};

class GunfightSpawnPointsBombFlagProvider final
    : public core::Implements<ISpawnPointsBombProvider, ISpawnPointsFlagProvider, core::IGameModeLoadedListener> {
public:
    GunfightSpawnPointsBombFlagProvider(const core::IGameSceneConfigDataContext& map,
                                        core::INonSyncRandomProvider& random)
        : _map(map), _random(random) {}

    void OnSceneLoaded(core::EGameMode) override;
    const core::ISpawnPointInfo* GetNext() override;
    const core::ISpawnPointInfo* GetRandom() override;
    const core::ISpawnPointInfo* GetForCaptureMode() const override {
        return _forCaptureMode ? &*_forCaptureMode : nullptr;
    }

private:
    const core::IGameSceneConfigDataContext& _map;
    core::INonSyncRandomProvider& _random;
    inventory::SpawnPointCollection _points{_random, {}};
    inventory::SpawnPointCollection _bombs{_random, {}}; // those that were handed out
    std::optional<core::SpawnPointInfo> _forCaptureMode;
};

} // namespace match
