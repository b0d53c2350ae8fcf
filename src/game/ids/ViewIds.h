#pragma once

#include "core/ids/TextId.h"

// What the logic asks of those who show a match, by name.

namespace game {

using SoundId = core::TextId<struct SoundIdTag>;
/// A way in which the camera shakes.
using ShakeId = core::TextId<struct ShakeIdTag>;

} // namespace game
