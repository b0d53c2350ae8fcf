#include "platform/audio/SoundParameters.h"

#include <algorithm>

namespace platform {

float SoundGroup::Gain() const {
    return decibels > Silence ? std::pow(10.0f, decibels / 20) : 0;
}

float SoundParameters::Attenuation(float metres) const {
    if (metres >= farthest) {
        return 0;
    }
    if (metres <= nearest) {
        return 1;
    }
    const float part = (metres - nearest) / (farthest - nearest);
    return falloff == Falloff::Linear ? 1 - part : nearest / metres * (1 - part * part);
}

float SoundParameters::TrebleAt(const core::Vector3& offset) const {
    constexpr float Behind = 0.3f; // fraction of the high frequencies that ears pick up from behind
    constexpr float BehindWall = 0.25f;
    constexpr float ClearMetres = 40; // distance at which the air has absorbed two thirds of the high frequencies
    const float metres = offset.length();
    const float back = metres > 0 ? std::max(0.0f, -offset.z() / metres) : 0;
    return std::exp(-metres / ClearMetres) * std::lerp(1.0f, Behind, back) * (isBehindWall ? BehindWall : 1);
}

} // namespace platform
