/*
 * Averages frame times, letting each new frame count for 5 percent: 20 ms followed by a 40 ms
 * frame gives 21 ms.
 */
#pragma once

#include "core/text/Format.h"

#include <algorithm>
#include <string>

namespace debugging {

/// The frame rate, smoothed to be readable.
class FrameRate {
public:
    void Add(float frameSeconds) {
        constexpr float Share = 0.05f;
        _seconds = _seconds == 0 ? frameSeconds : (1 - Share) * _seconds + Share * frameSeconds;
    }
    float Milliseconds() const { return _seconds * 1000; }
    // The lower bound prevents a division by zero before the first frame.
    std::string ToText() const { return core::Format("{0:F0} fps", 1 / std::max(_seconds, 1e-4f)); }

private:
    float _seconds = 0;
};

} // namespace debugging
