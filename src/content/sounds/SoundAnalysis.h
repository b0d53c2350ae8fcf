#pragma once

#include <array>
#include <span>
#include <vector>

// Measurements of sounds.

namespace content {

/// A sound's power by time and pitch.
struct Spectrogram {
    static constexpr int BandCount = 23; // thirds of an octave, the first around 100 hertz, the last around 16000
    static constexpr float FrameSeconds = 0.01f;
    using Frame = std::array<float, BandCount>;

    std::vector<Frame> frames;
};

Spectrogram SpectrogramOf(std::span<const float> samples);

/// Returns the milliseconds between the loudest moment and the last one that is less than 10 decibels quieter.
float LengthOf(const Spectrogram& picture);
/// Returns the frequency around which the sound's power is centred, in hertz.
float CentreOf(const Spectrogram& picture);
/// Returns how much two sounds differ, in decibels. Their loudness doesn't matter.
float SpectralDistance(const Spectrogram& one, const Spectrogram& other);
/// Returns the share of the sound's power below this frequency.
float EnergyShareBelow(float hertz, std::span<const float> samples);
/// Returns how many decibels are lost on speakers that play nothing below 300 hertz.
float LossOnSmallSpeakers(std::span<const float> samples);
/// Returns how many decibels the highest sample is above the average power of the loudest moment. Strong compression
/// lowers this value.
float CrestFactorOf(std::span<const float> samples);
/// Returns the loudness of the whole sound, in LUFS.
float LoudnessOf(std::span<const float> samples);

} // namespace content
