#pragma once

#include "core/container/Implements.h"
#include "core/runtime/Scheduler.h"
#include "core/time/DateTime.h"

#include <functional>
#include <memory>
#include <optional>

// Timers that end at a given date and time.

namespace meta {

/// Calls back at a given date and time. Destroying the timer stops it.
class IDateBasedTimer {
public:
    virtual ~IDateBasedTimer() = default;
    /// Calls `onFinish` once, in the first frame after `endTime`, but never in the current frame. Restarting a running
    /// timer replaces its date and callback.
    virtual void Start(core::LocalTime endTime, std::function<void()> onFinish) = 0;
    virtual void Stop() = 0;
    /// Returns the seconds left, or 0 if the timer isn't running. The result is negative between `endTime` and the call
    /// to `onFinish`.
    virtual float GetRemainingTime() const = 0;
};

/// Follows the injected clock instead of game time, so it keeps counting while the game is paused.
class DateBasedTimer final : public core::Implements<IDateBasedTimer> {
public:
    DateBasedTimer(core::Scheduler& scheduler, const core::IDateTimeProvider& clock)
        : _scheduler(scheduler), _clock(clock) {}

    void Start(core::LocalTime endTime, std::function<void()> onFinish) override;
    void Stop() override;
    float GetRemainingTime() const override;

private:
    core::Routine Wait(std::function<void()> onFinish);

    core::Scheduler& _scheduler;
    const core::IDateTimeProvider& _clock;
    std::optional<core::LocalTime> _endTime; // set while the timer is running
    core::Lifetime _running;
};

class ITimerBuilder {
public:
    virtual ~ITimerBuilder() = default;
    virtual std::unique_ptr<IDateBasedTimer> CreateDateBasedTimer() = 0;
};

class TimerBuilder final : public core::Implements<ITimerBuilder> {
public:
    TimerBuilder(core::Scheduler& scheduler, const core::IDateTimeProvider& clock)
        : _scheduler(scheduler), _clock(clock) {}

    std::unique_ptr<IDateBasedTimer> CreateDateBasedTimer() override {
        return std::make_unique<DateBasedTimer>(_scheduler, _clock);
    }

private:
    core::Scheduler& _scheduler;
    const core::IDateTimeProvider& _clock;
};

} // namespace meta
