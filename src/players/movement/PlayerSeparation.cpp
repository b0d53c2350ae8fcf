#include "players/movement/PlayerSeparation.h"

#include "physics/PhysRigidbodyObject.h"
#include "players/movement/PlayerRigidbody.h"

#include <cmath>

namespace players {

/// Returns the velocity of the push away from the other player, in metres per second. It grows from zero as the players
/// get closer, so that slightly outdated positions make little difference.
static core::Vector3 PushFrom(const core::Vector3& other, const core::Vector3& position) {
    constexpr float MinDistance = 0.9f; // metres between the centres of two players
    constexpr float Height = 1.8f;
    constexpr float MaxSpeed = 1;
    const core::Vector3 offset(position.x() - other.x(), 0, position.z() - other.z());
    const float distance = offset.length();
    const bool isApart = distance >= MinDistance || std::abs(position.y() - other.y()) >= Height;
    return isApart || distance == 0 ? core::Vector3() : offset * ((1 - distance / MinDistance) * MaxSpeed / distance);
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
