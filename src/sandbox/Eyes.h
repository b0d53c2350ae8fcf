#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "core/time/HostClock.h"
#include "physics/queries/IPhysAPI.h"
#include "platform/host/Host.h"
#include "players/bodies/Body.h"
#include "sandbox/Tools.h"
#include "sandbox/Viewpoint.h"

namespace sandbox {

/// Holds the camera at the eyes of the player whom the window follows, or behind the shoulder. V goes from one to the
/// other and on to the free camera.
class Eyes final : public core::Implements<core::IFixedUpdatable, core::ILateUpdatable> {
public:
    Eyes(platform::Host& host, Viewpoint& viewpoint, core::EntitiesContext& entities, physics::IPhysAPI& physics,
         const players::BodySettings& settings)
        : _host(host), _viewpoint(viewpoint), _entities(entities), _physics(physics), _settings(settings) {}

    void FixedUpdate(float deltaTime) override;
    void LateUpdate(float deltaTime) override;

private:
    /// Where the player is between two physics steps.
    core::Vector3 Feet() const;
    core::Vector3 BehindShoulder(const core::Vector3& feet, const core::Quaternion& look) const;

    platform::Host& _host;
    Viewpoint& _viewpoint;
    core::EntitiesContext& _entities;
    physics::IPhysAPI& _physics;
    const players::BodySettings& _settings;
    core::Vector3 _feetBeforeStep;
    double _stepTime = 0;
};

} // namespace sandbox
