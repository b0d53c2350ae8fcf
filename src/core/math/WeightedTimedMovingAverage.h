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

/// A moving average. The more time has passed since the last sample, the more weight the new one gets; after `Duration`
/// seconds, it replaces the average completely.
class WeightedTimedMovingAverage final : public Implements<IWeightedTimedMovingAverage> {
public:
    explicit WeightedTimedMovingAverage(const ITimeStampProvider& timeStampProvider);

    float Value() const override { return _value; }
    float Duration() const override { return _duration; }
    void SetDuration(float seconds) override { _duration = seconds; }

    void Update(float value) override;
    /// Takes an amount accumulated since the last call, and adds it as a rate per second. Does nothing if no time has
    /// passed.
    void UpdatePerSecond(float value) override;

private:
    void Add(float value, float now);

    const ITimeStampProvider& _timeStampProvider;
    float _timeLastEntryMade;
    float _value = 0;
    float _duration = 1;
};

} // namespace core
