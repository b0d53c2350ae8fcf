/*
 * Collects frame rates between BeginSession and EndSession. The results remain readable after the
 * end, until the next BeginSession clears them.
 */
#include "reports/device/FpsQualityProvider.h"

namespace reports {

void FpsQualityProvider::BeginSession() {
    _isCounting = true;
    _sum = 0;
    _frames = {};
}

void FpsQualityProvider::Update(float) {
    const float seconds = _host.Clock().DeltaTime();
    if (_isCounting && !_host.IsHidden() && seconds > 0 && !(_pause && _pause->IsPaused())) {
        _sum += 1 / seconds;
        _frames.Add(1 / seconds);
    }
}

float FpsQualityProvider::AverageFps() const {
    const int32_t count = _frames.Low + _frames.Medium + _frames.High;
    // This is the mean of the rates, not frames divided by time: frames of 0.01 and 0.1 seconds
    // give (100 + 10) / 2 = 55.
    return count == 0 ? 0 : static_cast<float>(_sum / count);
}

reports::FpsQuality FpsQualityProvider::Quality() const {
    const int64_t count = _frames.Low + _frames.Medium + _frames.High;
    if (count == 0) {
        return {};
    }
    const auto percent = [&](int64_t frames) { return static_cast<int32_t>(100 * frames / count); };
    const int32_t low = percent(_frames.Low);
    const int32_t high = percent(_frames.High);
    // Medium takes what rounding down leaves, so the sum is 100: one frame in each group gives 33,
    // 34 and 33.
    return {low, 100 - low - high, high};
}

} // namespace reports
