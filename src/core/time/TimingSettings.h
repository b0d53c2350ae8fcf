#pragma once

namespace core::TimingSettings {

inline constexpr float ServerFixedTimeStep = 1.0f / 60;
/// The longest time in seconds that one frame can advance an online match. It is longer than offline, because other
/// players don't wait for a slow device.
inline constexpr float MaxOnlineFrameSeconds = 0.3f;

} // namespace core::TimingSettings
