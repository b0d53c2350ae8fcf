#pragma once

#include "core/ids/TextId.h"
#include "players/Animators.h"

// What movement asks of those who show it, besides the animators. It may be absent.

namespace players {

using ShakeId = core::TextId<struct ShakeIdTag>;

class IShakeCameraController {
public:
    virtual ~IShakeCameraController() = default;
    virtual void Shake(const ShakeId& shakeId, float multiplier, bool isRandomize) = 0;
};

} // namespace players
