#pragma once

#include "core/container/Implements.h"
#include "core/time/TimestampProvider.h"

namespace core {

class IWeightedTimedMovingAverage {
public:
    virtual ~IWeightedTimedMovingAverage() = default;
    virtual float Value() const = 0;
    virtual float Duration() const = 0;
    virtual void SetDuration(float seconds) = 0;
    virtual void Update(float value) = 0;
    virtual void UpdatePerSecond(float value) = 0;
};

/// A smoothed value: the longer the last sample is past, the more the new one counts, and after `Duration` it counts
/// alone.
class WeightedTimedMovingAverage final : public Implements<IWeightedTimedMovingAverage> {
public:
    explicit WeightedTimedMovingAverage(const ITimeStampProvider& timeStampProvider);

    float Value() const override { return _value; }
    float Duration() const override { return _duration; }
    void SetDuration(float seconds) override { _duration = seconds; }

    void Update(float value) override;
    /// Averages the rate of an amount that has come since the last call; a second call at the same time is ignored.
    void UpdatePerSecond(float value) override;

private:
    void Add(float value, float now);

    const ITimeStampProvider& _timeStampProvider;
    float _timeLastEntryMade;
    float _value = 0;
    float _duration = 1;
};

} // namespace core
