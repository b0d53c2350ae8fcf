#pragma once

#include "game/ids/ViewIds.h"
#include "players/Animators.h"

// What movement asks of those who show it, besides the animators. It may be absent.

namespace players {

class IShakeCameraController {
public:
    virtual ~IShakeCameraController() = default;
    /// What the multiplier means is up to the shake: how strong it is, or how far away its cause was.
    virtual void Shake(const game::ShakeId& shakeId, float multiplier, bool isRandomize) = 0;
};

} // namespace players
