#pragma once

#include "core/ids/TextId.h"

// What the logic asks of those who show a match, by name.

namespace core {

using SoundId = TextId<struct SoundIdTag>;
/// A way in which the camera shakes.
using ShakeId = TextId<struct ShakeIdTag>;

} // namespace core
