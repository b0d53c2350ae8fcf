#include "platform/host/Display.h"

#include "core/Errors.h"

#include <SDL.h>

#include <cstdlib>
#include <string>
#include <string_view>

namespace platform {

/// Whether windows are visible. Without a display, SDL falls back to invisible ones.
static bool IsSeen() {
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return driver != "offscreen" && driver != "dummy" && driver != "evdev";
}

/// Whether the desktop is GNOME, or derived from it, and as new as in Debian 13. Systems with an older GNOME also have
/// an older SDL.
static bool IsNewGnome() {
    constexpr int FirstMinor = 32;
    SDL_version version{};
    SDL_GetVersion(&version);
    const char* desktop = std::getenv("XDG_CURRENT_DESKTOP"); // e.g. "ubuntu:GNOME"
    return desktop && std::string_view(desktop).find("GNOME") != std::string_view::npos && version.minor >= FirstMinor;
}

Display::Display(bool isOffscreen) {
    if (isOffscreen) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    } else if (IsNewGnome()) {
        // SDL prefers X11. There, this GNOME doesn't hold the mouse during matches if the display is enlarged.
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "wayland,x11");
    }
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"); // touches aren't reported as mouse events as well
    const bool isReady = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    if (!isReady && isOffscreen) {
        throw core::Error(std::string("Can't draw offscreen: ") + SDL_GetError());
    }
    if (!isOffscreen && (!isReady || !IsSeen())) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw core::Error("Cannot open a window: no display found (--offscreen --screenshot picture.png "
                          "takes a picture instead)");
    }
}

Display::~Display() {
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

} // namespace platform
