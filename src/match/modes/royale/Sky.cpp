/*
 * Runs the landing phase of a match: opens the barriers, pushes airborne characters back over the
 * map and counts those who are down. When the count reaches the number of players taken at
 * construction, the barriers close and _isOver turns later updates into no-ops.
 */
#include "match/modes/royale/Sky.h"

#include "physics/PhysTransform.h"

#include <algorithm>

namespace match {

void Sky::EarlyUpdate(float deltaTime) {
    if (_isOver) {
        return;
    }
    using enum players::ECharacterState;
    size_t landed = 0;
    for (const players::CharacterContext& context : _contexts.Values()) {
        SetClosed(false);
        const players::ECharacterState state = context.CurrentState;
        if (state == Gliding || state == Falling || state == JetpackFlying) {
            ApplyWind(context, deltaTime);
        }
        const bool isGliding = state == Gliding && IsAlive(*context.Character); // the dead keep their last state
        landed += !isGliding && context.Transform->Position().y() < _mapSize.y();
    }
    if (landed == _playerCount) {
        SetClosed(true);
        _isOver = true;
    }
}

void Sky::ApplyWind(const players::CharacterContext& context, float deltaTime) {
    constexpr float Speed = 14; // metres per second, faster than anybody glides
    const core::Vector3 position = context.Transform->Position();
    const auto inwards = [&](float coordinate, float edge) {
        // The inner clamp finds the nearest point within the edges, the outer one limits the step.
        // With an edge of 50, a coordinate of 60 and 0.02 s, the way is -10 and the push -0.28;
        // inside the edges it is 0.
        return std::clamp(std::clamp(coordinate, -edge, edge) - coordinate, -Speed * deltaTime, Speed * deltaTime);
    };
    const core::Vector3 push(inwards(position.x(), _mapSize.x()), 0, inwards(position.z(), _mapSize.z()));
    if (!push.fuzzyZero()) {
        _bodies.Teleport(context.Player->EntityId, position + push, context.Transform->Rotation());
    }
}

void Sky::SetClosed(bool isClosed) {
    // EarlyUpdate asks for this once per context, so the transforms are searched just when the
    // value changes.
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
