#pragma once

#include "reports/Analytics.h"

// How smoothly a match is seen.

namespace reports {

/// Frames, or how many of a hundred, by how many of their kind would fill a second.
struct FpsQuality {
    int32_t Low = 0;
    int32_t Medium = 0; // above 17
    int32_t High = 0;   // above 25

    void Add(float framesPerSecond);
    JsonText ToJson() const;
    bool operator==(const FpsQuality&) const = default;
};

/// The frame rate of the present match, or the last one. All is 0 until a frame was seen.
class IFpsQualityProvider {
public:
    virtual ~IFpsQualityProvider() = default;
    virtual float AverageFps() const = 0;
    virtual FpsQuality Quality() const = 0; // in percent
};

class IFpsQualitySessionListener {
public:
    virtual ~IFpsQualitySessionListener() = default;
    /// Counts anew.
    virtual void BeginSession() = 0;
    virtual void EndSession() = 0;
};

} // namespace reports
