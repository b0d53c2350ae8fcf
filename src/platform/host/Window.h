#pragma once

#include "platform/input/Input.h"

#include <memory>
#include <string>

union SDL_Event;

namespace platform {

struct WindowSettings {
    std::string title = "fracas";
    int width = 1280;
    int height = 720;
    bool fitsDisplay = true;  // shrinks if the display is too small, and gets more pixels if it is enlarged
    bool isOffscreen = false; // draws the same pictures without a display
};

/// A window with an OpenGL 3.3 or OpenGL ES 3 context. The constructor throws core::Error with the reason if neither is
/// possible.
class Window {
public:
    explicit Window(const WindowSettings& settings);
    ~Window();

    /// Starts a new frame of input, and passes all pending events to it.
    void ReadEvents(Input& input);
    /// Switches to full screen, or back to the window's previous size. Does nothing offscreen.
    void SetFullScreen(bool isFullScreen);
    /// Highlights the window in the taskbar until it has the focus. Does nothing if it already has.
    void RequestAttention();
    /// Shows the finished frame, in sync with the display.
    void Present();

    /// Returns the shortest duration of a frame at this frame rate; 0 means the refresh rate of the display. It is
    /// slightly shorter than the exact value, because the display also makes the program wait.
    double FrameSeconds(int framesPerSecond) const;

    /// Returns the refresh rate of the window's display; 0 if it is unknown.
    int RefreshRate() const;
    bool IsClosed() const;
    /// Whether the window is invisible, e.g. minimised. Always true offscreen.
    bool IsHidden() const;
    /// Returns the dots per inch of the window's display; 0 if they are unknown.
    float DotsPerInch() const;
    /// Returns the number of pixels per unit of the window's size and of the pointer's position. It is only above 1 on
    /// enlarged displays on Wayland.
    float DisplayScale() const;
    int Width() const;
    int Height() const;

private:
    struct State;

    void FollowInput(const Input& input);
    void HandleEvent(const SDL_Event& event, Input& input);

    std::unique_ptr<State> _state;
};

} // namespace platform
