/*
 * Measures the real time between updates and sends an event when it exceeds two seconds. A pause
 * notice, at its start or end, makes the next three updates exempt.
 */
#include "reports/device/LagsReporter.h"

#include "platform/host/Device.h"

namespace reports {

void LagsReporter::Update(float) {
    constexpr double MaxFrameSeconds = 2;
    const double now = _clock.RealSeconds();
    // Stored even for skipped frames; otherwise the first frame checked after a pause would
    // include it.
    const std::optional<double> last = std::exchange(_lastTime, now);
    if (!last) {
        return;
    }
    if (_framesToSkip > 0) {
        --_framesToSkip;
    } else if (now - *last > MaxFrameSeconds) {
        _analytics.Create("zero_fps")
            .SetParameter("deltaTime", static_cast<int32_t>(now - *last))
            .SetParameter("scene", _switcher.CurrentScene())
            .SetParameter("game_mode", _switcher.CurrentGameMode())
            .SetParameter("device", platform::Device::Model())
            .Flush(false);
    }
}

} // namespace reports
