#include "platform/host/Host.h"

#include "platform/scene/Guard.h"

#include <algorithm>

namespace platform {

Host::~Host() {
    Quit();
}

void Host::Advance(double seconds) {
    _clock._realTime += seconds;
    if (_isPaused) {
        return;
    }
    const double now = _clock._time + std::min<double>(seconds, LongestFrameSeconds);
    const auto delta = static_cast<float>(now - _clock._time);
    _clock._deltaTime = delta;
    ++_clock._frameCount;

    _clock._time = now;
    _lines.Advance(delta);
    RunGuarded([] { return "A routine"; }, [&] { _scheduler.Advance(delta); });
    RunFixedSteps(now);
    _clock._time = now;
    _tree.Update(delta);
    _tree.LateUpdate(delta);
    _tree.EndFrame();
}

void Host::RunFixedSteps(double until) {
    while (_fixedTime + _clock._fixedTimeStep <= until) {
        _fixedTime += _clock._fixedTimeStep;
        _clock._time = _fixedTime;
        _tree.FixedUpdate(_clock._fixedTimeStep);
    }
}

void Host::SetPaused(bool isPaused) {
    if (isPaused != _isPaused) {
        _isPaused = isPaused;
        _tree.ApplicationPause(isPaused);
    }
}

void Host::Quit() {
    if (!_isQuitting) {
        _isQuitting = true;
        _tree.ApplicationQuit();
    }
}

} // namespace platform
