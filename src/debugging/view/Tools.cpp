/*
 * Moves a free camera from mouse and keys, and lays frame times and physics data over the picture.
 * The camera keeps no angles of its own: it reads the object's rotation, changes it and writes it
 * back. The overlay gathers times and the key in OnUpdate, notes the camera position in OnDraw,
 * and uses that position in OnDrawDebug to label only nearby objects.
 */
#include "debugging/view/Tools.h"

#include "core/math/QuaternionUtility.h"
#include "core/text/Format.h"
#include "physics/PhysTransform.h"
#include "physics/binding/PhysCollisionObjectDrawer.h"
#include "platform/drawing/DrawList.h"

#include <algorithm>

namespace debugging {

using platform::Key;

void FreeCamera::OnUpdate(float deltaSeconds) {
    constexpr float DegreesPerPixel = 0.12f;
    const platform::Input& input = _host.Input();
    if (input.IsMouseCaptured()) {
        const core::Vector3 angles = core::QuaternionUtility::GetYawPitchRollDeg(Object().Rotation());
        // The remainder brings the angle into -180 to 180 before the clamp: 350 becomes -10 and is
        // kept, where 350 itself would jump to 88. The limit stays short of 90, where yaw and roll
        // can no longer be told apart.
        const float pitch = std::remainder(angles.x(), 360.0f) + input.MouseMove().y * DegreesPerPixel;
        const float yaw = angles.y() + input.MouseMove().x * DegreesPerPixel;
        Object().SetRotation(
            core::QuaternionUtility::RotationYawPitchRollDeg({std::clamp(pitch, -88.0f, 88.0f), yaw, 0}));
    }
    const float speed = input.IsDown(Key::Shift) ? 24.0f : 8.0f;
    const btVector3 offset = Object().Forward() * input.Axis(Key::W, Key::S) +
                             Object().Right() * input.Axis(Key::D, Key::A) +
                             btVector3(0, 1, 0) * input.Axis(Key::E, Key::Q);
    // Without input the offset has no length and can't be normalised. Normalising also keeps
    // diagonal flight from being faster than straight flight.
    if (!offset.fuzzyZero()) {
        Object().SetPosition(Object().Position() + offset.normalized() * speed * deltaSeconds);
    }
}

void PhysicsOverlay::OnUpdate(float deltaSeconds) {
    _frames.Add(deltaSeconds);
    if (_hasKey && _host.Input().WasPressed(Key::F1)) {
        _host.ShowDebug(!_host.ShowsDebug());
    }
}

void PhysicsOverlay::OnDraw(platform::DrawList& list) {
    // Stored even while the overlay is hidden, before the early return.
    _eye = list.camera.position;
    if (!_host.ShowsDebug()) {
        return;
    }
    list.AddHudText(core::Format("{0:F1} ms  {1}", _frames.Milliseconds(), _frames));
    list.AddHudText(core::Format("{0} bodies", World().NativeWorld().getNumCollisionObjects()));
}

void PhysicsOverlay::OnDrawDebug(platform::DebugLines& lines) {
    constexpr float ReadableMetres = 18;
    for (const auto& transform : World().Transforms()) {
        if (!transform->CollisionObject()) {
            continue;
        }
        physics::PhysCollisionObjectDrawer::DrawGizmos(*transform->CollisionObject(), _debugDraw);
        if (transform->Position().distance(_eye) < ReadableMetres) {
            lines.AddLabel(transform->Position(), transform->Name, {1, 1, 1, 0.9f});
        }
    }
    btDispatcher& dispatcher = *World().NativeWorld().getDispatcher();
    // Bullet can keep a manifold for two bodies that are close but don't touch. It then has no
    // contacts, and the inner loop draws nothing.
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
        const btPersistentManifold& contacts = *dispatcher.getManifoldByIndexInternal(i);
        for (int j = 0; j < contacts.getNumContacts(); ++j) {
            const btManifoldPoint& point = contacts.getContactPoint(j);
            _debugDraw.drawContactPoint(point.getPositionWorldOnB(), point.m_normalWorldOnB, point.getDistance(),
                                        point.getLifeTime(), {1, 0.2f, 0.2f});
        }
    }
}

} // namespace debugging
