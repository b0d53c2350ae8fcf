#pragma once

#include "core/container/Implements.h"
#include "core/time/HostClock.h"

#include <cstdint>

namespace core {

/// A clock in game time, which stops during pauses. Each match has its own.
class ITimeStampProvider {
public:
    virtual ~ITimeStampProvider() = default;
    /// Returns the whole milliseconds since the last Start, or since this clock was created.
    virtual int32_t TimeStamp() const = 0;
    /// Returns the length of a physics step in seconds.
    virtual float FixedTimeStep() const = 0;
    /// Returns the seconds since this clock was created, not counting pauses.
    virtual float Time() const = 0;
    virtual void Start() = 0;
    /// Stop and Reset have no effect. Only Start sets TimeStamp back to 0.
    virtual void Stop() = 0;
    virtual void Reset() = 0;
};

class ITimeProvider {
public:
    virtual ~ITimeProvider() = default;
    /// Returns the seconds since this clock was created. Despite its name, it stops during pauses.
    virtual double Realtime() const = 0;
    /// Returns how many seconds of game time passed in the current frame; 0 during a pause.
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
    /// Restarts the clock as if it had just been created.
    void Restart();

private:
    const HostClock& _clock;
    double _startTime;
    double _gameStartTime; // set by Start; initially the same as _startTime
};

} // namespace core
