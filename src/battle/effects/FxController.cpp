/*
 * Filters requests for effects by name, chance and visibility, and plays those that remain. An
 * empty name is a normal request for nothing and fails silently, whereas an unknown one is logged.
 */
#include "battle/effects/FxController.h"

#include "core/logging/Logger.h"

namespace battle {

bool FxController::Spawn(const SpawnFxArgs& args) {
    if (args.PoolItemId.empty()) {
        return false;
    }
    const platform::Effect* effect = _effects.Find(args.PoolItemId);
    if (!effect) {
        core::Logger::LogError("There is no effect '{0}'", args.PoolItemId);
        return false;
    }
    // A random number is only drawn for effects with a chance below 1. With 0.25, draws below 0.25
    // pass.
    if ((effect->Chance < 1 && _random.NextDouble() >= effect->Chance) || !IsVisible(*effect, args.Position)) {
        return false;
    }
    _effects.Play(args.PoolItemId, args.Position, args.Rotation, args.Scale);
    return true;
}

bool FxController::IsVisible(const platform::Effect& effect, const core::Vector3& position) const {
    const platform::Camera& camera = _camera.Get();
    const btVector3 offset = position - camera.Object().Position();
    const float distance2 = offset.length2();
    // Distances are compared as squares, which avoids a square root. A reach of 0 means no limit
    // of its own.
    if (effect.Reach > 0 && distance2 > effect.Reach * effect.Reach) {
        return false;
    }
    // The dot product is negative for points behind the camera. Points beside the view still pass,
    // as the field of view isn't tested.
    return effect.IsSeenBehind ||
           (distance2 <= camera.farthest * camera.farthest && camera.Object().Forward().dot(offset) >= 0);
}

} // namespace battle
