#pragma once

#include "core/math/Vectors.h"

#include <memory>
#include <optional>

namespace platform {

/// Sounds that get louder and quieter together.
struct SoundGroup {
    static constexpr float Silence = -80; // decibels

    float decibels = 0;

    float Gain() const;
};

enum class Falloff {
    Natural, // half as loud at twice the distance, and fades out towards the farthest
    Linear,
};

/// How a sound is heard.
struct SoundParameters {
    float volume = 1;
    float pitch = 1;
    bool loops = false;
    std::optional<core::Vector3> place; // without one it is heard the same from everywhere
    float nearest = 2;                  // metres; louder than there it doesn't get
    float farthest = 20;                // metres; silent from there on
    Falloff falloff = Falloff::Natural;
    bool isBehindWall = false; // which keeps back what is high
    std::shared_ptr<const SoundGroup> group;
    bool restsWithGame = false; // silent while no game time passes

    /// The part of the volume that is left at this distance.
    float LeftAt(float metres) const;
    /// The part of what is high that is left of a sound from there, by ears at zero that look along z.
    float TrebleFrom(const core::Vector3& way) const;
};

} // namespace platform
