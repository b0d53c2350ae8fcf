#pragma once

namespace core::TimingSettings {

inline constexpr float ServerFixedTimeStep = 1.0f / 60;
/// The longest time in seconds that one frame can advance an online match. Offline, the limit is lower, because a match
/// may run in slow motion on a slow device. Online, other players wouldn't wait for it.
inline constexpr float MaxOnlineFrameSeconds = 0.3f;

} // namespace core::TimingSettings
