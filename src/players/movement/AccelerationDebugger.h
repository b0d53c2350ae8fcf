#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "players/movement/PlayerRigidbody.h"
#include "players/signals/PlayerListeners.h"

namespace players {

/// Measures how long the local player takes to reach full speed and to stop, for the debug panels.
class PlayerRigidbodyControllerAccelerationDebugger final
    : public core::Implements<core::IUpdatable, IPlayerAddedListener> {
public:
    explicit PlayerRigidbodyControllerAccelerationDebugger(core::EntitiesContext& entities) : _entities(entities) {}

    float AccelerationTime = 0; // seconds
    float DecelerationTime = 0;

    void OnPlayerAdded(const PlayerAddedSignal& signal) override {
        if (signal.Player.Type == EPlayerType::Local) {
            _body = _entities.GetShared<PlayerRigidbody>(signal.Player.EntityId);
        }
    }

    void Update(float deltaTime) override {
        if (!_body) {
            return;
        }
        constexpr float MinChange = 0.005f;
        const bool isPushed = _body->MoveImpulse.length2() > 0;
        (isPushed ? DecelerationTime : AccelerationTime) = 0;
        const float speed = _body->Velocity.length();
        if (std::abs(speed - _previousSpeed) > MinChange) {
            (isPushed ? AccelerationTime : DecelerationTime) += deltaTime;
        }
        _previousSpeed = speed;
    }

private:
    core::EntitiesContext& _entities;
    std::shared_ptr<PlayerRigidbody> _body;
    float _previousSpeed = 0;
};

} // namespace players
