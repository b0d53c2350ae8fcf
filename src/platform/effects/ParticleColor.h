#pragma once

#include "platform/drawing/flat/FlatList.h"
#include "platform/effects/EffectLibrary.h"

namespace platform {

/// Returns a particle's colour, premultiplied by alpha. Glow reduces the alpha value, which makes the blending
/// additive.
inline uint32_t ParticleColor(const Rgba& color, float coverage, float glow) {
    const float alpha = color[3] * coverage;
    return FlatList::Pack({color[0] * alpha, color[1] * alpha, color[2] * alpha, alpha * (1 - glow)});
}

inline Rgba Blend(const Rgba& from, const Rgba& to, float part) {
    Rgba blend;
    for (size_t i = 0; i < blend.size(); ++i) {
        blend[i] = std::lerp(from[i], to[i], part);
    }
    return blend;
}

} // namespace platform
