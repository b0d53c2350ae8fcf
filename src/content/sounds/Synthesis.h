#pragma once

#include "content/sounds/Recipe.h"

#include <cstdint>
#include <filesystem>
#include <vector>

namespace content {

inline constexpr int SampleRate = 44100;

/// The samples of one variant, from 1; each is a little different. So are the two sides of what is wide.
std::vector<float> Synthesize(const Recipe& recipe, int variant, int side = 0);

/// How loud its loudest moment is to the ear, in decibels below full.
float Loudness(std::span<const float> samples);

/// The samples of all channels in turn.
void WriteWave(const std::filesystem::path& path, std::span<const float> samples, uint16_t channels);

/// Writes every sound of the game as a wave file.
void WriteSounds(const std::filesystem::path& folder);

} // namespace content
