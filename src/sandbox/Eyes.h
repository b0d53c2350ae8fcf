#pragma once

#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "physics/queries/IPhysAPI.h"
#include "platform/host/Host.h"
#include "players/bodies/Body.h"
#include "sandbox/Places.h"
#include "sandbox/Viewpoint.h"

namespace sandbox {

/// Holds the camera at the eyes of the player whom the window follows, or behind the shoulder. V goes from one to the
/// other and on to the free camera.
class Eyes final : public core::Implements<core::ILateUpdatable> {
public:
    Eyes(platform::Host& host, Viewpoint& viewpoint, core::EntitiesContext& entities, physics::IPhysAPI& physics,
         const players::BodySettings& settings, const Places& places)
        : _host(host),
          _viewpoint(viewpoint),
          _entities(entities),
          _physics(physics),
          _settings(settings),
          _places(places) {}

    void LateUpdate(float deltaTime) override;

private:
    /// Between the feet, as the eyes follow them.
    core::Vector3 FollowFeet(float deltaTime);
    core::Vector3 BehindShoulder(const core::Vector3& feet, const core::Quaternion& look) const;

    platform::Host& _host;
    Viewpoint& _viewpoint;
    core::EntitiesContext& _entities;
    physics::IPhysAPI& _physics;
    const players::BodySettings& _settings;
    const Places& _places;
    float _height = 0; // of the feet, in the last frame
    float _lag = 0;    // how far the eyes have yet to rise
};

} // namespace sandbox
