/*
 * Notes where each body stood when a fixed step began and blends from there to its present place
 * by the time passed since.
 */
#include "sandbox/Places.h"

#include "physics/PhysRigidbodyObject.h"
#include "players/movement/PlayerRigidbody.h"

#include <algorithm>

namespace sandbox {

static core::Vector3 FeetOf(const players::PlayerRigidbody& player) {
    const physics::PhysRigidbodyObject& body = *player.RigidBody;
    return body.NativeRigidbody().getWorldTransform().getOrigin() - body.CollisionShape().Offset;
}

void Places::FixedUpdate(float) {
    // Times and places are noted together, since Of() measures its progress from this moment.
    _stepTime = _clock.GameSeconds();
    for (auto [id, body] : _entities.All<players::PlayerRigidbody>()) {
        _beforeStep.Set(id, FeetOf(body));
    }
}

core::Vector3 Places::Of(core::EntityId player) const {
    constexpr float Leap = 1; // metres that nobody walks in one step
    const core::Vector3 feet = FeetOf(*_entities.Get<players::PlayerRigidbody>(player));
    const core::Vector3* before = _beforeStep.Find(player);
    // A player without a noted place, or one who was moved far at once, is shown where he is
    // instead of gliding there.
    if (!before || before->distance(feet) > Leap) {
        return feet;
    }
    // With steps of 0.02 s, a frame 0.005 s after the step shows a quarter of the way.
    const double steps = (_clock.GameSeconds() - _stepTime) / _clock.fixedTimeStep;
    return before->lerp(feet, static_cast<float>(std::clamp(steps, 0.0, 1.0)));
}

} // namespace sandbox
