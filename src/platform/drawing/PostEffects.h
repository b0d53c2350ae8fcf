#pragma once

#include "platform/drawing/Color.h"

#include <algorithm>
#include <cmath>

namespace platform {

/// What is done to the whole picture of the world, as a lens or a mood would. Nothing of it costs anything while it is
/// zero.
struct PostEffects {
    float blur = 0; // of what is out of focus, 1 is strong
    float sharpUntil = 30;
    float blurredFrom = 60; // metres; with both below zero, all is out of focus
    float motionBlur = 0;   // the part of a frame for which the shutter is open
    float distortion = 0;   // above zero the middle comes nearer
    float fringes = 0;      // colours part towards the edges, 1 is strong
    float vignette = 0;     // how dark the corners are
    float greyness = 0;     // 1 leaves no colours
    Color tint{1, 1, 1, 1}; // the picture is multiplied by it

    bool operator==(const PostEffects&) const = default;

    /// Goes a part of the way to others. What comes into focus or out of it takes its distances from those.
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
