#pragma once

#include "core/container/Implements.h"
#include "core/time/HostClock.h"

#include <cstdint>

namespace core {

/// The match clock.
class ITimeStampProvider {
public:
    virtual ~ITimeStampProvider() = default;
    /// Whole milliseconds since the last Start; before the first one, since this clock was made.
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
    /// How many of them the present frame took.
    virtual float DeltaTime() const = 0;
};

class TimestampProvider : public Implements<ITimeStampProvider, ITimeProvider> {
public:
    explicit TimestampProvider(const HostClock& clock);

    int32_t TimeStamp() const override;
    float FixedTimeStep() const override;
    float Time() const override;
    double Realtime() const override;
    float DeltaTime() const override;
    void Start() override;
    void Stop() override {}
    void Reset() override {}

protected:
    /// Counts as if it were made now.
    void Restart();

private:
    const HostClock& _clock;
    double _startTime;
    double _gameStartTime; // or that of the clock's own, before there is one
};

} // namespace core
