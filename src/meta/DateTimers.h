#pragma once

#include "core/container/Implements.h"
#include "core/runtime/Scheduler.h"
#include "core/time/DateTime.h"

#include <functional>
#include <memory>
#include <optional>

// What waits for a date.

namespace meta {

/// A timer that ends with its owner.
class IDateBasedTimer {
public:
    virtual ~IDateBasedTimer() = default;
    /// Calls back once, in the first frame from that date on, and never in this one. A running timer goes for the new
    /// date alone.
    virtual void Start(core::LocalTime endTime, std::function<void()> onFinish) = 0;
    virtual void Stop() = 0;
    /// The seconds left; 0 when the timer isn't running.
    virtual float GetRemainingTime() const = 0;
};

/// Counts by the clock that can't be turned forward, which also goes on while the game stands still.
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
    std::optional<core::LocalTime> _endTime; // while it runs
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
