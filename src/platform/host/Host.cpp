#include "platform/host/Host.h"

#include "platform/scene/Guard.h"

#include <algorithm>

namespace platform {

Host::~Host() {
    Quit();
}

void Host::Advance(double seconds) {
    const double frameSeconds = _isPaused ? 0 : std::min<double>(seconds, LongestFrameSeconds);
    _clock.AdvancePaused(seconds - frameSeconds);
    if (_isPaused) {
        return;
    }
    _clock.Advance(frameSeconds);
    const auto delta = static_cast<float>(frameSeconds);
    _lines.Advance(delta);
    _interface.TakeInput(_input);
    RunGuarded([] { return "A routine"; }, [&] { _scheduler.Advance(delta); });
    _clock.RunFixedSteps([this](float step) { _tree.FixedUpdate(step); });
    _tree.Update(delta);
    _tree.LateUpdate(_clock.DeltaTime());
    _tree.EndFrame();
    _interface.LayOut();
    _speakers.Advance(delta);
}

void Host::SetPaused(bool isPaused) {
    if (isPaused != _isPaused) {
        _isPaused = isPaused;
        if (isPaused) { // or what is let go meanwhile would stay pressed
            _input.ReleaseAll();
            _interface.TakeInput(_input);
        }
        _speakers.SetPaused(isPaused);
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
