#pragma once

#include "content/sounds/Recipe.h"

#include <cstdint>
#include <filesystem>
#include <vector>

namespace content {

inline constexpr int SampleRate = 44100;

/// Returns the samples of a sound. `variant` counts from 1. For stereo sounds, `side` is 0 for the left ear and 1 for
/// the right. Variants and sides differ slightly.
std::vector<float> Synthesize(const Recipe& recipe, int variant, int side = 0);

/// Returns the perceived loudness of the loudest moment, in decibels relative to full scale.
float Loudness(std::span<const float> samples);

/// Writes a wave file. The samples of its channels are interleaved.
void WriteWave(const std::filesystem::path& path, std::span<const float> samples, uint16_t channels);

/// Writes every sound of the game as a wave file.
void WriteSounds(const std::filesystem::path& folder);

} // namespace content
