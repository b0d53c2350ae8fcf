#pragma once

#include "core/ids/Ids.h"
#include "core/math/Vectors.h"
#include "game/ids/ViewIds.h"

namespace match {

/// Plays the sounds that the match rules request. Absent if there is no audio.
class ISoundControllerProxy {
public:
    virtual ~ISoundControllerProxy() = default;
    /// `entityId` is the source of the sound; null if it doesn't matter.
    virtual void Play(const game::SoundId& soundId, const core::Vector3& position, core::EntityId entityId = {}) = 0;
};

} // namespace match
