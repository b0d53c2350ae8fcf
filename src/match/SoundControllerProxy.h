#pragma once

#include "core/ids/Ids.h"
#include "core/math/Vectors.h"
#include "game/ids/ViewIds.h"

namespace match {

/// Plays the sounds that the rules of the match ask for. Absent where nothing is heard.
class ISoundControllerProxy {
public:
    virtual ~ISoundControllerProxy() = default;
    /// The entity is who makes the sound; null when that does not matter.
    virtual void Play(const game::SoundId& soundId, const core::Vector3& position, core::EntityId entityId = {}) = 0;
};

} // namespace match
