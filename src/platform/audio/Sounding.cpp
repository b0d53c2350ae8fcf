/*
 * Converts decibels and distances to factors for the volume.
 */
#include "platform/audio/Sounding.h"

#include <algorithm>

namespace platform {

float SoundGroup::Gain() const {
    return decibels > Silence ? std::pow(10.0f, decibels / 20) : 0;
}

float Sounding::LeftAt(float metres) const {
    if (metres >= farthest) {
        return 0;
    }
    if (metres <= nearest) {
        return 1;
    }
    // From 2 to 20 metres, 11 gives 0.5 if linear, otherwise 2 / 11 * 0.75, about 0.14.
    const float part = (metres - nearest) / (farthest - nearest);
    return falloff == Falloff::Linear ? 1 - part : nearest / metres * (1 - part * part);
}

} // namespace platform
