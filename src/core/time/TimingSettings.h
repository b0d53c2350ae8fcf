#pragma once

namespace core::TimingSettings {

inline constexpr float ServerFixedTimeStep = 1.0f / 60;
/// Seconds that one frame of a device counts in matches with others, who don't wait for a slow machine.
inline constexpr float LongestSharedFrame = 0.3f;

} // namespace core::TimingSettings
