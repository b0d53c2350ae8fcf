#pragma once

#include "content/sounds/SoundAnalysis.h"

#include <cstdint>
#include <map>
#include <vector>

namespace content {

/// Tells which of many sounds at once comes through to the ears.
class MaskingAnalyser {
public:
    static constexpr float MomentSeconds = 0.05f;

    /// What a sound of that number alone brings to the ears in this moment, left and right in turn.
    void Add(uint64_t sound, std::span<const float> samples);
    /// Ends a moment. Those are heard that were at one ear at most 5 decibels below all else near their pitch.
    std::vector<uint64_t> EndMoment();

private:
    using Ears = std::array<Spectrogram::Frame, 2>;

    std::map<uint64_t, Ears> _sounds;
    Ears _all{};
};

} // namespace content
