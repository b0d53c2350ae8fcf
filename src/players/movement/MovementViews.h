#pragma once

#include "game/ids/ViewIds.h"
#include "players/Animators.h"

// Views used by the movement code, in addition to the animators. Null on hosts that display nothing.

namespace players {

class IShakeCameraController {
public:
    virtual ~IShakeCameraController() = default;
    /// The meaning of `multiplier` depends on the shake: its strength, or the distance to its cause as a fraction of
    /// the shake's range.
    virtual void Shake(const game::ShakeId& shakeId, float multiplier, bool isRandomize) = 0;
};

} // namespace players
