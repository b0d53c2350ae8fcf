#pragma once

#include "core/mediation/Lifecycle.h"
#include "match/GameplaySignals.h"
#include "match/Timers.h"
#include "shell/audio/Sounds.h"

namespace battle::royale {

/// Warns that the round's time is running out: with sounds, and with an event for animations. Each has its own levels,
/// given as seconds left, in descending order. At most one level of each is reached per second.
class TimerAnimationController final
    : public core::Implements<core::IInitializable, match::IGameOverListener, core::IDisposable> {
public:
    TimerAnimationController(const match::ITimer& timer, shell::ISoundController& sounds)
        : _timer(timer), _sounds(sounds) {}

    bool Enable = false;
    /// Raised when the time left falls to the next level for animations, with the number of levels reached so far.
    /// Levels that are reached before there is a listener are reported once there is one, one per second.
    core::Event<int32_t> OnChangeAnimationLevel;
    void SetTimeAnimationLevels(std::vector<float> levels) { _animationLevels = std::move(levels); }
    void SetTimeSoundsLevels(std::vector<float> levels) { _soundLevels = std::move(levels); }

    void Initialize() override;
    void OnGameOver(const match::GameOverSignal&) override { _sounds.StopAll(); }
    void Dispose() override { _subscription.End(); }

private:
    void OnTimeChange(int32_t secondsLeft);

    const match::ITimer& _timer;
    shell::ISoundController& _sounds;
    std::vector<float> _animationLevels;
    std::vector<float> _soundLevels;
    size_t _animationLevel = 0;
    size_t _soundLevel = 0;
    core::Lifetime _subscription;
};

inline void BeginWarnings(TimerAnimationController& warnings) {
    warnings.SetTimeAnimationLevels({30, 10});
    warnings.SetTimeSoundsLevels({30, 20, 10});
    warnings.Enable = true;
}

} // namespace battle::royale
