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
    bool fitsDisplay = true;  // and becomes smaller where there is less room; pictures keep their size
    bool isOffscreen = false; // draws the same pictures on a machine without any display
};

/// A window with an OpenGL 3.3 context. Throws core::Error that says what the machine lacks.
class Window {
public:
    explicit Window(const WindowSettings& settings);
    ~Window();

    /// Begins a frame of the input and brings it up to date.
    void ReadEvents(Input& input);
    /// Fills the screen, or shows the window as large as it was. Does nothing offscreen.
    void FillScreen(bool isFilled);
    /// Lets its sign in the desktop's bar stand out until it has the keyboard, if it hasn't now.
    void CallPlayer();
    /// Shows what was drawn, at the display's pace.
    void Present();

    /// How long a frame takes at least, at so many a second or, for 0, as many as the display shows. A little less than
    /// that, as the display itself makes the program wait for its next picture.
    double FrameSeconds(int framesPerSecond) const;

    /// Pictures a second of the display that it is on; 0 when nobody knows.
    int RefreshRate() const;
    bool IsClosed() const;
    /// Whether nobody can see the window now, as always offscreen.
    bool IsHidden() const;
    /// The dots per inch of the display that the window is on; 0 when nobody knows.
    float DotsPerInch() const;
    int Width() const;
    int Height() const;

private:
    struct State;

    void FollowInput(const Input& input);
    void Take(const SDL_Event& event, Input& input);

    std::unique_ptr<State> _state;
};

} // namespace platform
