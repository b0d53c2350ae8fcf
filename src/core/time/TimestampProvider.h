#pragma once

#include "core/container/Implements.h"
#include "core/time/HostClock.h"

#include <cstdint>

namespace core {

/// The match clock.
class ITimeStampProvider {
public:
    virtual ~ITimeStampProvider() = default;
    /// Whole milliseconds since the last Start.
    virtual int32_t TimeStamp() const = 0;
    /// Seconds per physics step.
    virtual float FixedTimeStep() const = 0;
    /// Seconds since this clock was made, without pauses.
    virtual float Time() const = 0;
    virtual void Start() = 0;
    /// The clock runs on until the next Start, also after Stop and Reset.
    virtual void Stop() = 0;
    virtual void Reset() = 0;
};

class ITimeProvider {
public:
    virtual ~ITimeProvider() = default;
    /// Seconds since this clock was made.
    virtual double Realtime() const = 0;
};

class TimestampProvider : public Implements<ITimeStampProvider, ITimeProvider> {
public:
    explicit TimestampProvider(const HostClock& clock);

    int32_t TimeStamp() const override;
    float FixedTimeStep() const override;
    float Time() const override;
    double Realtime() const override;
    void Start() override;
    void Stop() override {}
    void Reset() override {}

protected:
    /// Counts its seconds from now on.
    void BeginAnew();

private:
    const HostClock& _clock;
    double _startTime;
    double _gameStartTime = 0;
};

} // namespace core
