#pragma once

#include <cstdint>
#include <vector>

namespace platform {

constexpr int CloudsSize = 256;
constexpr double CloudsReturnAfter = 1800; // seconds in which they drift by their whole picture

/// Two bytes for each point of a picture that continues at its own other side: how thick the clouds are there, and how
/// much light they get.
std::vector<uint8_t> MakeClouds();

} // namespace platform
