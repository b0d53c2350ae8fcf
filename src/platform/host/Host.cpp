#include "platform/host/Host.h"

#include "platform/scene/Guard.h"

#include <algorithm>
#include <utility>

namespace platform {

Host::~Host() {
    Quit();
}

void Host::Advance(double seconds) {
    const float maxSeconds = _clock.isOnline ? core::TimingSettings::MaxOnlineFrameSeconds : MaxFrameSeconds;
    // A float, because recordings store the time of a frame with this precision.
    const auto frameSeconds = static_cast<float>(std::min<double>(seconds, maxSeconds));
    _clock.AdvancePaused(seconds - frameSeconds);
    _clock.Advance(frameSeconds);
    if (_isHidden) {
        _input.CaptureMouse(false); // a match that has just started may have captured it
    }
    _lines.Advance(frameSeconds);
    _interface.HandleInput(_input, _clock.RealSeconds());
    RunGuarded([] { return "A coroutine"; }, [&] { _scheduler.Advance(frameSeconds); });
    _clock.RunFixedSteps([this](float step) { _tree.FixedUpdate(step); });
    _tree.Update(frameSeconds);
    _tree.LateUpdate(_clock.DeltaTime());
    _tree.EndFrame();
    _interface.LayOut();
    _mixer.Advance(frameSeconds, _clock.isPaused, _isHidden);
}

void Host::SetHidden(bool isHidden) {
    if (std::exchange(_isHidden, isHidden) != isHidden) {
        if (isHidden) {
            // Keys that are released while hidden would otherwise stay pressed.
            _input.ReleaseAll();
            _interface.HandleInput(_input, _clock.RealSeconds());
        }
        _tree.ApplicationPause(isHidden);
    }
}

void Host::Quit() {
    if (!_isQuitting) {
        _isQuitting = true;
        _tree.ApplicationQuit();
    }
}

} // namespace platform
