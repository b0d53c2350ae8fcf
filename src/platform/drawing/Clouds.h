#pragma once

#include <cstdint>
#include <vector>

namespace platform {

constexpr int CloudsSize = 256;
constexpr double CloudCycleSeconds = 1800; // seconds until the drifting texture repeats

/// Creates a tileable texture with two bytes per pixel: the density of the clouds and their brightness.
std::vector<uint8_t> MakeClouds();

} // namespace platform
