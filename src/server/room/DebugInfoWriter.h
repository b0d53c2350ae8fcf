#pragma once

#include "core/entities/EntitiesContext.h"
#include "net/sync/Conversions.h"
#include "weapons/Bullets.h"

namespace server {

/// Collects per-player debug information: the hit boxes as the match sees them, and the ray of the last shot.
class DebugInfoWriter final : public core::Implements<weapons::IBulletLaunchListener> {
public:
    explicit DebugInfoWriter(const core::EntitiesContext& entities) : _entities(entities) {}

    net::SharedDebugInfoDto Write(core::EntityId player) const;
    void OnBulletLaunch(const weapons::BulletLaunchSignal& signal) override {
        _shots.Set(signal.OwnerId, {signal.From, signal.Direction});
    }

private:
    const core::EntitiesContext& _entities;
    core::Dictionary<core::EntityId, core::Ray> _shots;
};

} // namespace server
