#pragma once

#include "platform/drawing/Renderer.h"
#include "platform/drawing/flat/UiAtlas.h"
#include "platform/host/Host.h"
#include "platform/host/Window.h"

#include <functional>

namespace platform {

/// Runs a host's game in a window or offscreen. Shows its frames and sends it the input.
class Desktop {
public:
    Desktop(Host& host, const WindowSettings& settings);

    /// Advances the host. Can be replaced by a function that returns false if the host hasn't advanced: the frame is
    /// then shown again, and its input is kept.
    std::function<bool(double seconds)> advance = [this](double seconds) { return _host.Advance(seconds), true; };

    /// Runs at the display's refresh rate, or at a lower frame rate from the settings, until the game quits or the
    /// window is closed.
    void Run();
    /// Runs one frame of this length, and shows it immediately.
    void Frame(double seconds);
    /// Runs frames of equal length as fast as possible, and returns the last picture. If the window is hidden, only the
    /// last frames are drawn.
    Bitmap RunFor(float seconds, float frameSeconds = 1.0f / 60);

    /// Returns a picture of the world from another position, without the interface and post effects.
    Bitmap See(const CameraView& view);
    /// Returns the picture that a camera has drawn to a texture, including its transparency.
    Bitmap ReadTexture(const Texture& target) { return _renderer.ReadTexture(target); }

private:
    void ReadEvents();
    /// Toggles full screen if F11 or Alt+Enter was pressed, and applies the full-screen setting to the window.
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
