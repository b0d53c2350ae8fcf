#pragma once

#include "core/container/Implements.h"
#include "core/runtime/Event.h"
#include "game/ids/PlayerTeam.h"

#include <cmath>
#include <cstdint>

// A match has one countdown. What it counts, the round or a capture, follows from who started it.

namespace match {

class ITimer {
public:
    virtual ~ITimer() = default;
    virtual bool IsEnabled() const = 0;
    /// Seconds left.
    virtual float CurrentTime() const = 0;
    /// The time left in whole seconds, rounded down; -1 before the first start and after a reset.
    virtual int32_t IntegerTime() const = 0;
    /// Raised whenever no time is left, also when it was set to that.
    virtual const core::Event<>& OnTimeCompleted() const = 0;
    /// Raised with each new number of whole seconds.
    virtual const core::Event<int32_t>& OnTimeChange() const = 0;

    virtual void Start(float seconds) = 0;
    /// Corrects the time; a stopped timer stays stopped.
    virtual void SetTime(float seconds) = 0;
    virtual void Reset() = 0;
    virtual void SetEnable(bool enable) = 0;
    /// Nobody hears of this timer any more until somebody subscribes anew.
    virtual void Stop() = 0;
};

/// The time of the round.
class IRoundTimeController {
public:
    virtual ~IRoundTimeController() = default;
    virtual const core::Event<>& OnFinish() const = 0;
    virtual bool IsProcess() const = 0;
    /// Starts the round's time. Called again, it counts from the start.
    virtual void Start(float seconds) = 0;
    /// The timer counts on, and nobody waits for its end.
    virtual void Stop() = 0;
};

/// The time that a team must hold the flag.
class ICaptureTimeController : public core::Implements<IRoundTimeController> {
public:
    /// A capture of `seconds / modifier` begins.
    virtual void Capture(game::EPlayerTeam team, float modifier) = 0;
    /// Ends a capture: nobody captures any more.
    virtual void Reset() = 0;

    /// How many seconds a capture takes at that speed.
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
