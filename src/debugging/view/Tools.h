#pragma once

#include "debugging/FrameRate.h"
#include "physics/PhysEngine.h"
#include "platform/host/Host.h"

#include <LinearMath/btIDebugDraw.h>

namespace debugging {

/// A camera that flies with mouse and keyboard: WASD to move, E and Q for up and down, Shift for speed.
class FreeCamera final : public platform::Component {
public:
    explicit FreeCamera(platform::Host& host) : _host(host) {}

    void OnUpdate(float deltaSeconds) override;

private:
    platform::Host& _host;
};

/// Shows frame times, and the shapes, contacts and names in the physics world. With `hasKey`, F1 shows and hides them.
class PhysicsOverlay final : public platform::Component {
public:
    PhysicsOverlay(platform::Host& host, physics::PhysEngine& physics, btIDebugDraw& draw, bool hasKey)
        : _host(host), _physics(physics), _debugDraw(draw), _hasKey(hasKey) {}

    void OnUpdate(float deltaSeconds) override;
    void OnDraw(platform::DrawList& list) override;
    void OnDrawDebug(platform::DebugLines& lines) override;

private:
    physics::PhysWorldBullet& World() const { return _physics.World(); }

    platform::Host& _host;
    physics::PhysEngine& _physics;
    btIDebugDraw& _debugDraw;
    const bool _hasKey;
    core::Vector3 _eye;
    FrameRate _frames;
};

} // namespace debugging
