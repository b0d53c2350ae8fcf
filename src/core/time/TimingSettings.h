#pragma once

namespace core::TimingSettings {

inline constexpr float ServerFixedTimeStep = 1.0f / 60;

} // namespace core::TimingSettings
