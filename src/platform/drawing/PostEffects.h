#pragma once

#include "platform/drawing/Color.h"

#include <algorithm>
#include <cmath>

namespace platform {

/// Effects on the whole picture of the world, like those of a camera lens. They cost nothing while all of them have
/// their default values.
struct PostEffects {
    float blur = 0; // depth of field; 1 is strong
    float sharpUntil = 30;
    float blurredFrom = 60; // metres; if this and `sharpUntil` are both below 0, everything is out of focus
    float motionBlur = 0;   // fraction of a frame for which the shutter is open
    float distortion = 0;   // above 0 the centre is magnified
    float fringes = 0;      // chromatic aberration towards the edges; 1 is strong
    float vignette = 0;     // darkness of the corners
    float greyness = 0;     // 1 removes all colour
    Color tint{1, 1, 1, 1}; // multiplies the picture

    bool operator==(const PostEffects&) const = default;

    /// Blends in other effects, with a weight from 0 to 1. If they include depth of field, its distances replace the
    /// current ones.
    void Blend(const PostEffects& other, float weight) {
        const auto blend = [=](float& value, float to) { value = std::lerp(value, to, weight); };
        if (other.blur > 0 && weight > 0) {
            sharpUntil = other.sharpUntil;
            blurredFrom = other.blurredFrom;
            blend(blur, other.blur);
        }
        blend(motionBlur, std::max(motionBlur, other.motionBlur));
        distortion += other.distortion * weight;
        fringes += other.fringes * weight;
        blend(vignette, std::max(vignette, other.vignette));
        blend(greyness, std::max(greyness, other.greyness));
        blend(tint.r, tint.r * other.tint.r);
        blend(tint.g, tint.g * other.tint.g);
        blend(tint.b, tint.b * other.tint.b);
    }
};
BOOST_DESCRIBE_STRUCT(PostEffects, (),
                      (blur, sharpUntil, blurredFrom, motionBlur, distortion, fringes, vignette, greyness, tint))

} // namespace platform
