#include "match/modes/royale/Sky.h"

#include "physics/PhysTransform.h"

#include <algorithm>

namespace match {

void Sky::EarlyUpdate(float deltaTime) {
    if (_isOver) {
        return;
    }
    size_t landed = 0;
    for (const players::CharacterContext& context : _contexts.Values()) {
        SetClosed(false);
        if (context.CurrentState == players::ECharacterState::Gliding) {
            Blow(context, deltaTime);
        } else {
            landed += context.Transform->Position().y() < _room.y();
        }
    }
    if (landed == _everybody) {
        SetClosed(true);
        _isOver = true;
    }
}

void Sky::Blow(const players::CharacterContext& context, float deltaTime) {
    constexpr float Speed = 14; // metres per second, faster than anybody glides
    const core::Vector3 place = context.Transform->Position();
    const auto inwards = [&](float at, float edge) {
        return std::clamp(std::clamp(at, -edge, edge) - at, -Speed * deltaTime, Speed * deltaTime);
    };
    const core::Vector3 way(inwards(place.x(), _room.x()), 0, inwards(place.z(), _room.z()));
    if (!way.fuzzyZero()) {
        _bodies.Teleport(context.Player->EntityId, place + way, context.Transform->Rotation());
    }
}

void Sky::SetClosed(bool isClosed) {
    if (std::exchange(_isClosed, isClosed) == isClosed) {
        return;
    }
    for (const auto& piece : _physics.World().Transforms()) {
        if (piece->Tag == "Barrier") {
            piece->SetActive(isClosed);
        }
    }
}

} // namespace match
