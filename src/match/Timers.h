#pragma once

#include "core/container/Implements.h"
#include "core/runtime/Event.h"
#include "game/ids/PlayerTeam.h"

#include <cmath>
#include <cstdint>

// Each match has one countdown. Whichever controller starts it decides whether it counts down the round or a capture.

namespace match {

class ITimer {
public:
    virtual ~ITimer() = default;
    virtual bool IsEnabled() const = 0;
    /// Returns the seconds left.
    virtual float CurrentTime() const = 0;
    /// Returns the whole seconds left, rounded down; -1 before the first start and after a reset.
    virtual int32_t IntegerTime() const = 0;
    /// Raised whenever the time runs out, and also when it is set to 0.
    virtual const core::Event<>& OnTimeCompleted() const = 0;
    /// Raised when the number of whole seconds changes.
    virtual const core::Event<int32_t>& OnTimeChange() const = 0;

    virtual void Start(float seconds) = 0;
    /// Changes the time left. A stopped timer stays stopped.
    virtual void SetTime(float seconds) = 0;
    virtual void Reset() = 0;
    virtual void SetEnable(bool enable) = 0;
    /// Stops the timer and removes all subscribers.
    virtual void Stop() = 0;
};

/// The countdown for the round.
class IRoundTimeController {
public:
    virtual ~IRoundTimeController() = default;
    virtual const core::Event<>& OnFinish() const = 0;
    virtual bool IsProcess() const = 0;
    /// Starts or restarts the countdown.
    virtual void Start(float seconds) = 0;
    /// Stops waiting for the timer to run out. The timer itself continues.
    virtual void Stop() = 0;
};

/// The countdown for capturing the flag.
class ICaptureTimeController : public core::Implements<IRoundTimeController> {
public:
    /// Starts a capture that takes `seconds / modifier`, where `seconds` was passed to `Start`.
    virtual void Capture(game::EPlayerTeam team, float modifier) = 0;
    /// Cancels the capture.
    virtual void Reset() = 0;

    /// Returns how many seconds a capture takes if its speed is multiplied by `modifier`. At normal speed, it takes
    /// `seconds`.
    static float CalculationCaptureTime(float seconds, float modifier) {
        return std::abs(modifier) < 0.01f ? seconds : seconds / modifier;
    }
};

class IFlagCaptureListener {
public:
    virtual ~IFlagCaptureListener() = default;
    virtual void OnFlagCaptured(game::EPlayerTeam team) = 0;
};

} // namespace match
