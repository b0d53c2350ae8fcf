#include "content/sounds/MaskingAnalyser.h"

#include <algorithm>
#include <cmath>

namespace content {

void MaskingAnalyser::Add(uint64_t sound, std::span<const float> samples) {
    constexpr float Silence = 1e-5f;
    if (std::ranges::none_of(samples, [](float sample) { return std::abs(sample) > Silence; })) {
        return;
    }
    Ears& own = _sounds[sound];
    for (size_t ear = 0; ear < own.size(); ++ear) {
        std::vector<float> side;
        for (size_t i = ear; i < samples.size(); i += own.size()) {
            side.push_back(samples[i]);
        }
        const Spectrogram picture = SpectrogramOf(side);
        for (const Spectrogram::Frame& frame : picture.frames) {
            for (size_t band = 0; band < frame.size(); ++band) {
                const float power = frame[band] / static_cast<float>(picture.frames.size());
                own[ear][band] += power;
                _all[ear][band] += power;
            }
        }
    }
}

/// Whether a sound is audible among all others, judged by the octave in which it is strongest.
static bool IsAudible(const Spectrogram::Frame& own, const Spectrogram::Frame& all) {
    constexpr float Silence = 3e-7f;  // the quietest audible power in a room
    constexpr float Covered = 0.316f; // share of the power of all other sounds, i.e. 5 decibels below them
    const auto octave = [](const Spectrogram::Frame& frame, size_t band) {
        return frame[band - 1] + frame[band] + frame[band + 1];
    };
    size_t strongest = 1;
    for (size_t band = 1; band + 1 < own.size(); ++band) {
        if (octave(own, band) > octave(own, strongest)) {
            strongest = band;
        }
    }
    const float power = octave(own, strongest);
    return power > Silence && power > Covered * (octave(all, strongest) - power);
}

std::vector<uint64_t> MaskingAnalyser::EndMoment() {
    std::vector<uint64_t> audible;
    for (const auto& [sound, ears] : _sounds) {
        if (IsAudible(ears[0], _all[0]) || IsAudible(ears[1], _all[1])) {
            audible.push_back(sound);
        }
    }
    _sounds.clear();
    _all = {};
    return audible;
}

} // namespace content
