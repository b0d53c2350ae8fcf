#include "players/movement/PlayerSeparation.h"

#include "physics/PhysRigidbodyObject.h"
#include "players/movement/PlayerRigidbody.h"

#include <cmath>

namespace players {

/// Returns the velocity of the push away from the other player, in metres per second. It grows from zero as the players
/// get closer, so that slightly outdated positions make little difference.
static core::Vector3 PushFrom(const core::Vector3& other, const core::Vector3& place) {
    constexpr float Room = 0.9f; // metres between the centres of two players
    constexpr float Height = 1.8f;
    constexpr float Strongest = 1;
    const core::Vector3 way(place.x() - other.x(), 0, place.z() - other.z());
    const float far = way.length();
    const bool isApart = far >= Room || std::abs(place.y() - other.y()) >= Height;
    return isApart || far == 0 ? core::Vector3() : way * ((1 - far / Room) * Strongest / far);
}

void PlayerSeparation::OnPlayerEnable(const PlayerEnableSignal& signal) {
    _entities.Get<PlayerRigidbody>(signal.Player.EntityId)->RigidBody->IgnoreOwnLayer();
}

void PlayerSeparation::FixedUpdate(float deltaTime) {
    _bodies.clear();
    for (const auto& [id, body] : _entities.All<PlayerRigidbody>()) {
        if (body.RigidBody->Enabled()) {
            _bodies.emplace_back(id, body.RigidBody.get());
        }
    }
    for (const auto& [id, body] : _bodies) {
        core::Vector3 push;
        for (const auto& [other, otherBody] : _bodies) {
            push += id == other ? core::Vector3() : PushFrom(otherBody->Center(), body->Center());
        }
        if (push.length2() > 0 && _network.IsSimulationEnabled(id)) {
            body->Move(push * deltaTime);
        }
    }
}

} // namespace players
