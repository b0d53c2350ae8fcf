/*
 * Counts frames in three groups by rate, where exactly 25 is still medium and exactly 17 still
 * low, and writes the counts as JSON.
 */
#include "reports/FpsQuality.h"

#include "core/text/Format.h"

namespace reports {

void FpsQuality::Add(float framesPerSecond) {
    ++(framesPerSecond > 25 ? High : framesPerSecond > 17 ? Medium : Low);
}

JsonText FpsQuality::ToJson() const {
    return {"{\"low\":" + core::ToText(Low) + ",\"medium\":" + core::ToText(Medium) +
            ",\"high\":" + core::ToText(High) + "}"};
}

} // namespace reports
