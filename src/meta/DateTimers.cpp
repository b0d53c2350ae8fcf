/*
 * Runs each timer as a coroutine that compares the injected clock with the end date once per
 * frame.
 */
#include "meta/DateTimers.h"

namespace meta {

void DateBasedTimer::Start(core::LocalTime endTime, std::function<void()> onFinish) {
    Stop();
    _endTime = endTime;
    _scheduler.Start(_running, Wait(std::move(onFinish)));
}

void DateBasedTimer::Stop() {
    _endTime.reset();
    _running.End();
}

float DateBasedTimer::GetRemainingTime() const {
    return _endTime ? std::chrono::duration<float>(*_endTime - _clock.Now()).count() : 0;
}

core::Routine DateBasedTimer::Wait(std::function<void()> onFinish) {
    do {
        co_await core::NextFrame();
    } while (_clock.Now() < *_endTime);
    // Cleared before the callback, so that a new date set by a restart from inside it isn't wiped
    // afterwards.
    _endTime.reset();
    if (onFinish) {
        onFinish(); // may restart or destroy the timer
    }
}

} // namespace meta
