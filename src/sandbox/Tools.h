#pragma once

#include "physics/PhysEngine.h"
#include "platform/host/Host.h"

#include <LinearMath/btIDebugDraw.h>

namespace sandbox {

/// Flies where one looks: mouse, WASD, E and Q for up and down, Shift for speed. A click takes the mouse, Escape gives
/// it back and then ends the program.
class FreeCamera final : public platform::Component {
public:
    FreeCamera(platform::Host& host, float yaw, float pitch) : _host(host), _yaw(yaw), _pitch(pitch) {}

    void OnCreated() override { Turn({}); }
    void OnUpdate(float deltaSeconds) override;

private:
    void Turn(core::Vector2 mouseMove);

    platform::Host& _host;
    float _yaw; // degrees
    float _pitch;
};

/// Shows frame times and bodies, and with F1 the physics world's shapes, contacts and names.
class PhysicsReadOuts final : public platform::Component {
public:
    PhysicsReadOuts(platform::Host& host, physics::PhysWorldBullet& world, btIDebugDraw& draw)
        : _host(host), _world(world), _debugDraw(draw) {}

    void OnUpdate(float deltaSeconds) override;
    void OnDraw(platform::DrawList& list) override;
    void OnDrawDebug(platform::DebugLines& lines) override;

private:
    platform::Host& _host;
    physics::PhysWorldBullet& _world;
    btIDebugDraw& _debugDraw;
    core::Vector3 _eye;
    float _frameSeconds = 0; // smoothed
};

} // namespace sandbox
