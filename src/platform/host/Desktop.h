#pragma once

#include "platform/drawing/Renderer.h"
#include "platform/drawing/flat/UiAtlas.h"
#include "platform/host/Host.h"
#include "platform/host/Window.h"

#include <functional>

namespace platform {

/// Shows a host's game in a window, or offscreen, and brings it the input.
class Desktop {
public:
    Desktop(Host& host, const WindowSettings& settings);

    /// Lets the host go on in place of its Advance. Says whether it has; else the last picture stays, and its input.
    std::function<bool(double seconds)> advance = [this](double seconds) { return _host.Advance(seconds), true; };

    /// Runs at the pace of the display and the game's settings until the game quits or the window is closed.
    void Run();
    /// Runs one frame of this length, and shows it at once.
    void Frame(double seconds);
    /// Runs frames of equal length as fast as it can and returns the last picture. Draws the others only if one sees
    /// them.
    Bitmap RunFor(float seconds, float frameSeconds = 1.0f / 60);

    /// The world alone as it stands, from another eye.
    Bitmap See(const CameraView& view);
    /// What a camera has drawn there in the last frames, as clear as it saw it.
    Bitmap ReadTexture(const Texture& target) { return _renderer.ReadTexture(target); }

private:
    void ReadEvents();
    /// F11 or Alt and Enter.
    void SwitchFullScreen();
    void Collect();
    void PaintFlat();
    void Show();

    Host& _host;
    Window _window;
    Renderer _renderer;
    DrawList _list;
    UiAtlas _atlas;
};

} // namespace platform
