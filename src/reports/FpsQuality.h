#pragma once

#include "reports/Analytics.h"

// The frame rate of a match.

namespace reports {

/// Numbers or percentages of frames, grouped by frame rate.
struct FpsQuality {
    int32_t Low = 0;
    int32_t Medium = 0; // frames at a rate above 17 and up to 25 per second
    int32_t High = 0;   // frames at a rate above 25 per second

    void Add(float framesPerSecond);
    JsonText ToJson() const;
    bool operator==(const FpsQuality&) const = default;
};

/// The frame rate of the current match, or of the last one. All values are 0 until a frame has been counted.
class IFpsQualityProvider {
public:
    virtual ~IFpsQualityProvider() = default;
    virtual float AverageFps() const = 0;
    virtual FpsQuality Quality() const = 0; // in percent
};

class IFpsQualitySessionListener {
public:
    virtual ~IFpsQualitySessionListener() = default;
    /// Resets the counts and starts counting frames.
    virtual void BeginSession() = 0;
    virtual void EndSession() = 0;
};

} // namespace reports
