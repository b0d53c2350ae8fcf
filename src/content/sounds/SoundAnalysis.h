#pragma once

#include <array>
#include <span>
#include <vector>

// What can be told of a sound without ears.

namespace content {

/// A sound's power by time and pitch.
struct Spectrogram {
    static constexpr int BandCount = 23; // thirds of an octave, the first around 100 hertz, the last around 16000
    static constexpr float FrameSeconds = 0.01f;
    using Frame = std::array<float, BandCount>;

    std::vector<Frame> frames;
};

Spectrogram SpectrogramOf(std::span<const float> samples);

/// Milliseconds from the loudest moment until it stays 10 decibels below.
float LengthOf(const Spectrogram& picture);
/// The hertz about which its power lies.
float CentreOf(const Spectrogram& picture);
/// How different two sounds are, in decibels, however loud each is.
float SpectralDistance(const Spectrogram& one, const Spectrogram& other);
/// The part of its power that lies below so many hertz.
float EnergyShareBelow(float hertz, std::span<const float> samples);
/// Decibels that are lost on speakers which play nothing below 300 hertz.
float LostOnSmallSpeakers(std::span<const float> samples);
/// Decibels by which its peak stands above its loudest moment. What was pressed flat has few.
float CrestFactorOf(std::span<const float> samples);
/// Loudness in LUFS of the whole of it.
float LoudnessOf(std::span<const float> samples);

} // namespace content
