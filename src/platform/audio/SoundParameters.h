#pragma once

#include "core/math/Vectors.h"

#include <memory>
#include <optional>

namespace platform {

/// Sounds that share a volume control.
struct SoundGroup {
    static constexpr float Silence = -80; // decibels

    float decibels = 0;

    float Gain() const;
};

enum class Falloff {
    Natural, // half as loud at twice the distance, fading out towards `farthest`
    Linear,
};

/// How a sound is played.
struct SoundParameters {
    float volume = 1;
    float pitch = 1;
    bool loops = false;
    std::optional<core::Vector3> position; // if not set, it sounds the same everywhere
    float nearest = 2;                     // metres; full volume up to here
    float farthest = 20;                   // metres; silent from here on
    Falloff falloff = Falloff::Natural;
    bool isBehindWall = false; // a wall is in the way, which reduces the high frequencies
    std::shared_ptr<const SoundGroup> group;
    bool pausesWithGame = false; // muted while no game time passes, but playback continues

    /// Returns the fraction of the volume that remains at this distance.
    float Attenuation(float metres) const;
    /// Returns the fraction of the high frequencies that remains in a sound from this position, relative to a listener
    /// who looks along z.
    float TrebleAt(const core::Vector3& offset) const;
};

} // namespace platform
