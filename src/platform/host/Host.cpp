#include "platform/host/Host.h"

#include "platform/scene/Guard.h"

#include <algorithm>
#include <utility>

namespace platform {

Host::~Host() {
    Quit();
}

void Host::Advance(double seconds) {
    const float longest = _clock.isShared ? core::TimingSettings::LongestSharedFrame : LongestFrameSeconds;
    // The frame's time isn't more exact than a recording of it
    const auto frameSeconds = static_cast<float>(std::min<double>(seconds, longest));
    _clock.AdvancePaused(seconds - frameSeconds);
    _clock.Advance(frameSeconds);
    if (_isHidden) {
        _input.CaptureMouse(false); // also from a match that has just begun
    }
    _lines.Advance(frameSeconds);
    _interface.TakeInput(_input, _clock.RealSeconds());
    RunGuarded([] { return "A routine"; }, [&] { _scheduler.Advance(frameSeconds); });
    _clock.RunFixedSteps([this](float step) { _tree.FixedUpdate(step); });
    _tree.Update(frameSeconds);
    _tree.LateUpdate(_clock.DeltaTime());
    _tree.EndFrame();
    _interface.LayOut();
    _mixer.Advance(frameSeconds, _clock.isResting, _isHidden);
}

void Host::SetHidden(bool isHidden) {
    if (std::exchange(_isHidden, isHidden) != isHidden) {
        if (isHidden) { // or what is let go meanwhile would stay pressed
            _input.ReleaseAll();
            _interface.TakeInput(_input, _clock.RealSeconds());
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
