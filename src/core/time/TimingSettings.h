#pragma once

namespace core::TimingSettings {

inline constexpr float ServerFixedTimeStep = 1.0f / 60;
/// The longest time in seconds that one frame can take in a match with other people, because they don't wait for a slow
/// device.
inline constexpr float MaxOnlineFrameSeconds = 0.3f;

} // namespace core::TimingSettings
