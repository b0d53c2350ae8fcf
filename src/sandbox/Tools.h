#pragma once

#include "physics/PhysEngine.h"
#include "platform/host/Host.h"

#include <LinearMath/btIDebugDraw.h>

namespace sandbox {

/// Flies where one looks: mouse, WASD, E and Q for up and down, Shift for speed.
class FreeCamera final : public platform::Component {
public:
    explicit FreeCamera(platform::Host& host) : _host(host) {}

    void OnUpdate(float deltaSeconds) override;

private:
    platform::Host& _host;
};

/// Shows frame times and bodies, and with F1 the physics world's shapes, contacts and names.
class PhysicsReadOuts final : public platform::Component {
public:
    PhysicsReadOuts(platform::Host& host, physics::PhysEngine& physics, btIDebugDraw& draw)
        : _host(host), _physics(physics), _debugDraw(draw) {}

    void OnUpdate(float deltaSeconds) override;
    void OnDraw(platform::DrawList& list) override;
    void OnDrawDebug(platform::DebugLines& lines) override;

private:
    physics::PhysWorldBullet& World() const { return _physics.World(); }

    platform::Host& _host;
    physics::PhysEngine& _physics;
    btIDebugDraw& _debugDraw;
    core::Vector3 _eye;
    float _frameSeconds = 0; // smoothed
};

} // namespace sandbox
