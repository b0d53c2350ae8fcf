#include "platform/host/Host.h"

#include "platform/scene/Guard.h"

#include <algorithm>

namespace platform {

Host::~Host() {
    Quit();
}

void Host::Advance(double seconds) {
    // Not more exact than a recording of it
    const auto frameSeconds = _isPaused ? 0 : static_cast<float>(std::min<double>(seconds, LongestFrameSeconds));
    _clock.AdvancePaused(seconds - frameSeconds);
    if (_isPaused) {
        return;
    }
    _clock.Advance(frameSeconds);
    _lines.Advance(frameSeconds);
    _interface.TakeInput(_input);
    RunGuarded([] { return "A routine"; }, [&] { _scheduler.Advance(frameSeconds); });
    _clock.RunFixedSteps([this](float step) { _tree.FixedUpdate(step); });
    _tree.Update(frameSeconds);
    _tree.LateUpdate(_clock.DeltaTime());
    _tree.EndFrame();
    _interface.LayOut();
    _speakers.Advance(frameSeconds, _clock.isResting);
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
