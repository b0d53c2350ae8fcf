#pragma once

#include "core/container/List.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "match/GameplaySignals.h"
#include "match/Timers.h"

namespace match {

class Timer final : public core::Implements<ITimer, core::IUpdatable, core::IDisposable> {
public:
    bool IsEnabled() const override { return _isEnabled; }
    float CurrentTime() const override { return _currentTime; }
    int32_t IntegerTime() const override { return _integerTime; }
    const core::Event<>& OnTimeCompleted() const override { return _onTimeCompleted; }
    const core::Event<int32_t>& OnTimeChange() const override { return _onTimeChange; }

    void Start(float seconds) override;
    void SetTime(float seconds) override;
    void Reset() override { SetTime(0); }
    void SetEnable(bool enable) override { _isEnabled = enable; }
    void Stop() override;
    void Update(float deltaTime) override;
    void Dispose() override { Stop(); }

private:
    void Count(float seconds);

    bool _isEnabled = false;
    float _currentTime = 0;
    int32_t _integerTime = -1;
    int32_t _changes = 0; // how often the time has been set; reveals whether a listener has set it again
    core::Event<> _onTimeCompleted;
    core::Event<int32_t> _onTimeChange;
};

/// Base class for controllers that share the timer. While a controller is active, it waits for the timer to run out.
template <class I>
class ATimeController : public core::Implements<I, core::IDisposable> {
public:
    explicit ATimeController(ITimer& timer) : _timer(timer) {}

    const core::Event<>& OnFinish() const override { return _onFinish; }
    bool IsProcess() const override { return _isProcess; }
    void Stop() override {
        _isProcess = false;
        _end.End();
    }
    void Dispose() override {
        Stop();
        _onFinish.Clear();
    }

protected:
    void WaitForEnd() {
        Stop(); // ends any earlier wait, including one whose subscription ITimer::Stop has removed
        _isProcess = true;
        _timer.OnTimeCompleted().Subscribe(_end, [this] { OnTimeCompleted(); });
    }
    virtual void OnTimeCompleted() = 0;

    ITimer& _timer;
    core::Event<> _onFinish;
    bool _isProcess = false;

private:
    core::Lifetime _end;
};

class RoundTimeController final : public core::Extends<ATimeController<IRoundTimeController>, IGameOverListener> {
public:
    using Extends::Extends;

    void Start(float seconds) override;
    /// Stops the clock, which then keeps showing the time at which the match ended.
    void OnGameOver(const GameOverSignal&) override {
        _isProcess = false;
        _timer.SetEnable(false);
    }

private:
    void OnTimeCompleted() override;
};

class CaptureTimeController final : public core::Extends<ATimeController<ICaptureTimeController>> {
public:
    CaptureTimeController(ITimer& timer, const core::List<IFlagCaptureListener>& listeners)
        : Extends(timer), _listeners(listeners) {}

    /// Sets the duration of a capture. The timer only starts when Capture is called.
    void Start(float seconds) override;
    void Capture(game::EPlayerTeam team, float modifier) override;
    void Reset() override;

private:
    void OnTimeCompleted() override;

    const core::List<IFlagCaptureListener>& _listeners;
    float _duration = 0; // seconds that a capture takes at normal speed
    game::EPlayerTeam _team = game::EPlayerTeam::None;
};

} // namespace match
