#include "platform/host/Desktop.h"

#include "core/logging/Logger.h"
#include "core/logging/TryOrLog.h"
#include "core/runtime/ShutdownSignals.h"
#include "platform/drawing/Overlay.h"
#include "platform/host/Device.h"

#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <ctime>
#include <thread>

namespace platform {

namespace {

constexpr double HiddenFrameSeconds = 0.1; // short enough to stay connected to an online match

/// Returns the time of a clock that keeps running while the machine sleeps. Otherwise, players who wake it the next day
/// would still see yesterday's quests.
double WallSeconds() {
    constexpr double Nanosecond = 1e-9;
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return static_cast<double>(now.tv_sec) + Nanosecond * static_cast<double>(now.tv_nsec);
}

/// Makes the allocator return large blocks to the system as soon as they are freed. Otherwise, the driver's short-lived
/// images would leave gaps larger than all memory in use. Up to `ReservedBytes` of other free memory is kept for the
/// next frame, because getting memory from the system takes far longer than filling it.
void ArrangeMemory() {
    constexpr int LargeBytes = 1 << 20;
    constexpr int ReservedBytes = 48 << 20;
    mallopt(M_MMAP_THRESHOLD, LargeBytes);
    mallopt(M_TRIM_THRESHOLD, ReservedBytes);
}

void LeaveOutEffects(PostEffects& effects, const Graphics& graphics) {
    const auto& wanted = graphics.postEffects;
    const PostEffects none;
    if (!wanted.all) {
        effects = none;
        return;
    }
    const auto keep = [&](bool isWanted, auto PostEffects::*effect) {
        if (!isWanted) {
            effects.*effect = none.*effect;
        }
    };
    keep(wanted.blur, &PostEffects::blur);
    keep(wanted.motionBlur, &PostEffects::motionBlur);
    keep(wanted.distortion, &PostEffects::distortion);
    keep(wanted.fringes, &PostEffects::fringes);
    keep(wanted.vignette, &PostEffects::vignette);
    keep(wanted.colors, &PostEffects::greyness);
    keep(wanted.colors, &PostEffects::tint);
}

} // namespace

Desktop::Desktop(Host& host, const WindowSettings& settings) : _host(host), _window(settings) {
    ArrangeMemory();
    Device::FindGraphics();
    if (!settings.isOffscreen) {
        _host.AudioMixer().Connect();
    }
}

void Desktop::Run() {
    core::Logger::LogWarning("ResolutionRefreshRate = {0}", _window.RefreshRate());
    double start = WallSeconds();
    bool hasAdvanced = true;
    for (ReadEvents(); !_host.IsQuitting(); hasAdvanced ? ReadEvents() : void()) {
        const double last = std::exchange(start, WallSeconds());
        _host.SetHidden(_window.IsHidden());
        hasAdvanced = advance(start - last);
        if (std::exchange(_host.Graphics().requestsAttention, false)) {
            _window.RequestAttention();
        }
        double frameSeconds = HiddenFrameSeconds;
        if (!_host.IsHidden()) {
            Show();
            // Not every display limits the frame rate, so the loop does it as well.
            frameSeconds = _window.FrameSeconds(_host.Graphics().framesPerSecond);
        }
        std::this_thread::sleep_for(std::chrono::duration<double>(start + frameSeconds - WallSeconds()));
    }
}

void Desktop::Frame(double seconds) {
    ReadEvents();
    advance(seconds);
    Show();
}

Bitmap Desktop::RunFor(float seconds, float frameSeconds) {
    // In a hidden window, only this many frames at the end are drawn: enough for cameras to draw all textures.
    constexpr float DrawnFrames = 24;
    for (float time = 0; time < seconds && !_host.IsQuitting(); time += frameSeconds) {
        ReadEvents();
        advance(frameSeconds);
        if (!_window.IsHidden() || time > seconds - DrawnFrames * frameSeconds) {
            Show();
        }
    }
    Collect();
    return _renderer.RenderToBitmap(_list, _host.Lines(), _window.Width(), _window.Height());
}

Bitmap Desktop::See(const CameraView& view) {
    Collect();
    _list.camera = view;
    _list.overlays.clear();
    _list.flat.Clear();
    _list.post = {};
    return _renderer.RenderToBitmap(_list, _host.Lines(), _window.Width(), _window.Height());
}

void Desktop::ReadEvents() {
    _host.Interface().SetScreen({static_cast<float>(_window.Width()), static_cast<float>(_window.Height())});
    _host.Interface().SetDensity(_window.DotsPerInch());
    _window.ReadEvents(_host.Input());
    SwitchFullScreen();
    if (_window.IsClosed() || core::IsShutdownRequested()) {
        _host.Quit();
    }
}

void Desktop::SwitchFullScreen() {
    Input& input = _host.Input();
    Graphics& graphics = _host.Graphics();
    // In a slow frame, Alt may already have been released.
    const bool isAlt = input.IsDown(Key::Alt) || input.WasPressed(Key::Alt);
    const bool isAltEnter = isAlt && input.WasPressed(Key::Enter);
    if (isAltEnter || input.WasPressed(Key::F11)) {
        input.Consume(isAltEnter ? Key::Enter : Key::F11); // so that it doesn't press a button as well
        graphics.isFullScreen = !graphics.isFullScreen;
        graphics.OnFullScreenChanged();
    }
    _window.SetFullScreen(graphics.isFullScreen);
}

void Desktop::Collect() {
    _renderer.SetQuality(_host.Graphics().quality);
    // Without a GPU, only the interface gets the additional pixels of an enlarged display. Windows of the usual width
    // have none.
    constexpr float UsualWidth = 1280;
    const float additional = std::min(_window.DisplayScale(), static_cast<float>(_window.Width()) / UsualWidth);
    _renderer.SetWorldScale(_host.Graphics().worldScale / (Renderer::HasCard() ? 1 : std::max(1.0f, additional)));
    _renderer.ExpectTextureCameras(_host.Graphics().expectsTextureCameras);
    _list.Clear();
    _list.time = _host.Clock().GameSeconds();
    _list.optimizations = _host.Graphics().optimizations;
    _list.isWorldHidden = _host.Interface().HidesWorld();
    _host.Tree().Draw(_list);
    LeaveOutEffects(_list.post, _host.Graphics());
    if (_host.ShowsDebug()) {
        _host.Tree().DrawDebug(_host.Lines());
    }
    const int generation = _atlas.Generation();
    PaintFlat();
    if (_atlas.Generation() != generation) { // the atlas was cleared in between, so the first images are missing
        _list.flat.Clear();
        PaintFlat();
    }
}

void Desktop::PaintFlat() {
    Painter painter(_list.flat, _atlas);
    // The overlay belongs to the world, so windows cover it.
    PaintOverlay(painter, _list, _host.Lines(), _host.Interface().Screen());
    _host.Interface().Paint(painter);
}

void Desktop::Show() {
    Collect();
    _renderer.Draw(_list, _host.Lines(), _window.Width(), _window.Height());
    _window.Present();
    if (const std::string file = std::exchange(_host.Graphics().picture, {}); !file.empty()) {
        core::TryOrLog([&] {
            _renderer.RenderToBitmap(_list, _host.Lines(), _window.Width(), _window.Height()).SavePng(file);
            core::Logger::Log("Saved the screenshot {0}", file);
        });
    }
}

} // namespace platform
