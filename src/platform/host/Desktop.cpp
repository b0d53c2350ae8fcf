#include "platform/host/Desktop.h"

#include <chrono>

namespace platform {

namespace {

using WallClock = std::chrono::steady_clock;

constexpr double ShortestFrameSeconds = 0.002; // for displays that don't pace
constexpr int HiddenWaitMilliseconds = 100;

} // namespace

Desktop::Desktop(Host& host, const WindowSettings& settings) : _host(host), _window(settings) {}

void Desktop::Run() {
    auto last = WallClock::now();
    while (!_host.IsQuitting()) {
        _window.ReadEvents(_host.Input());
        if (_window.IsClosed()) {
            _host.Quit();
            return;
        }
        _host.SetPaused(_window.IsHidden());
        const auto now = WallClock::now();
        const double elapsed = std::chrono::duration<double>(now - std::exchange(last, now)).count();
        _host.Advance(elapsed);
        if (_host.IsPaused()) {
            _window.WaitForEvents(HiddenWaitMilliseconds);
            continue;
        }
        Draw();
        _window.Present();
        if (elapsed < ShortestFrameSeconds) {
            _window.WaitForEvents(static_cast<int>(ShortestFrameSeconds * 1000));
        }
    }
}

void Desktop::Frame(double seconds) {
    _window.ReadEvents(_host.Input());
    _host.Advance(seconds);
    Draw();
    _window.Present();
}

Picture Desktop::RunFor(float seconds, float frameSeconds) {
    for (float time = 0; time < seconds && !_host.IsQuitting(); time += frameSeconds) {
        Frame(frameSeconds);
    }
    Collect();
    return _renderer.TakePicture(_list, _host.Lines(), _window.Width(), _window.Height());
}

void Desktop::Collect() {
    _list.Clear();
    _list.time = _host.Clock().GameSeconds();
    _host.Tree().Draw(_list);
    if (_host.ShowsDebug()) {
        _host.Tree().DrawDebug(_host.Lines());
    }
}

void Desktop::Draw() {
    Collect();
    _renderer.Draw(_list, _host.Lines(), std::max(1, _window.Width()), std::max(1, _window.Height()));
}

} // namespace platform
