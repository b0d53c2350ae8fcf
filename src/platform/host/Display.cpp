#include "platform/host/Display.h"

#include "core/Errors.h"

#include <SDL.h>

#include <string>
#include <string_view>

namespace platform {

/// Whether windows are visible. Without a display, SDL falls back to invisible ones.
static bool IsSeen() {
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return driver != "offscreen" && driver != "dummy" && driver != "evdev";
}

Display::Display(bool isOffscreen) {
    if (isOffscreen) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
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
