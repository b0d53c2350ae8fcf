#include "match/Timer.h"

#include <algorithm>

namespace match {

void Timer::Start(float seconds) {
    _isEnabled = true;
    Count(seconds);
}

void Timer::SetTime(float seconds) {
    Count(seconds);
    if (seconds <= 0 && _currentTime == 0) { // _currentTime isn't 0 if a listener has started the timer again
        _integerTime = -1;
    }
}

void Timer::Stop() {
    _isEnabled = false;
    _onTimeCompleted.Clear();
    _onTimeChange.Clear();
}

void Timer::Update(float deltaTime) {
    if (_isEnabled) {
        Count(_currentTime - deltaTime);
    }
}

void Timer::Count(float seconds) {
    constexpr float NothingLeft = 0.02f; // seconds
    constexpr float Longest = 1e6f;      // seconds; a damaged message may contain any number
    const int32_t change = ++_changes;
    _currentTime = seconds > 0 ? std::min(seconds, Longest) : 0;
    const auto whole = static_cast<int32_t>(_currentTime);
    if (whole != _integerTime) {
        _integerTime = whole;
        _onTimeChange(whole);
    }
    if (change != _changes) {
        return; // a listener has set another time
    }
    if (_currentTime < NothingLeft) {
        _isEnabled = false;
        _onTimeCompleted();
    }
}

void RoundTimeController::Start(float seconds) {
    WaitForEnd();
    _timer.Start(seconds);
}

void RoundTimeController::OnTimeCompleted() {
    Stop();
    _onFinish();
}

void CaptureTimeController::Start(float seconds) {
    _duration = seconds;
    WaitForEnd();
}

void CaptureTimeController::Capture(game::EPlayerTeam team, float modifier) {
    _team = team;
    _timer.Start(CalculationCaptureTime(_duration, modifier));
}

void CaptureTimeController::Reset() {
    _team = game::EPlayerTeam::None;
    _timer.SetTime(_duration);
    _timer.SetEnable(false);
}

void CaptureTimeController::OnTimeCompleted() {
    const game::EPlayerTeam team = _team; // a copy, because a listener may begin the next capture
    _onFinish();
    for (IFlagCaptureListener& listener : _listeners) {
        listener.OnFlagCaptured(team);
    }
}

} // namespace match
