#pragma once

#include "core/text/Format.h"
#include "inventory/PointsCollection.h"

#include <span>

namespace inventory {

/// The places at which players may appear, as a scene shows them.
class ISpawnPointProviderPlayerView {
public:
    virtual ~ISpawnPointProviderPlayerView() = default;
    virtual std::vector<game::SpawnPointInfo> GetSpawnPoints() const = 0;
};

class ISpawnPointProvider {
public:
    virtual ~ISpawnPointProvider() = default;
    virtual const game::ISpawnPointInfo& GetRandomFreePoint(float minDistance) const = 0;
    /// All different. More than there are is an error.
    virtual std::vector<game::SpawnPointInfo> GetRandomFreePoints(size_t count, float minDistance) const = 0;
};

/// Draws an order once: the same question has the same answer for the whole match, however near others stand.
class SpawnPointProviderPlayerController final : public core::Implements<ISpawnPointProvider> {
public:
    SpawnPointProviderPlayerController(const ISpawnPointProviderPlayerView& view, core::INonSyncRandomProvider& random)
        : _pointCollection(random, view.GetSpawnPoints()) {
        _pointCollection.Shuffle();
    }

    const game::ISpawnPointInfo& GetRandomFreePoint(float) const override { return First(1).front(); }
    std::vector<game::SpawnPointInfo> GetRandomFreePoints(size_t count, float) const override {
        const auto points = First(count);
        return {points.begin(), points.end()};
    }

private:
    std::span<const game::SpawnPointInfo> First(size_t count) const {
        if (count > _pointCollection.Count()) {
            throw core::InvalidOperationError(core::Format("Impossible to take {0} spawn points.", count));
        }
        return std::span(_pointCollection.Items()).first(count);
    }

    SpawnPointCollection _pointCollection;
};

} // namespace inventory
