#pragma once

#include "content/sounds/SoundAnalysis.h"

#include <cstdint>
#include <map>
#include <vector>

namespace content {

/// Finds out which of many simultaneous sounds are audible.
class MaskingAnalyser {
public:
    static constexpr float MomentSeconds = 0.05f;

    /// Adds samples of the sound with this number to the current moment. The channels for the left and right ear are
    /// interleaved.
    void Add(uint64_t sound, std::span<const float> samples);
    /// Ends the moment and returns the audible sounds. A sound is audible if, in at least one ear, it is at most 5
    /// decibels quieter than all other sounds of similar pitch together.
    std::vector<uint64_t> EndMoment();

private:
    using Ears = std::array<Spectrogram::Frame, 2>;

    std::map<uint64_t, Ears> _sounds;
    Ears _all{};
};

} // namespace content
