#pragma once

#include "core/ids/TextId.h"

// Ids of effects that the match logic requests from the code that displays the match.

namespace game {

using SoundId = core::TextId<struct SoundIdTag>;
/// Identifies a camera shake.
using ShakeId = core::TextId<struct ShakeIdTag>;

} // namespace game
