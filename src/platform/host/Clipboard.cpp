#include "platform/host/Clipboard.h"

#include <SDL.h>

namespace platform {

void CopyToClipboard(const std::string& text) {
    if (SDL_WasInit(SDL_INIT_VIDEO)) {
        SDL_SetClipboardText(text.c_str());
    }
}

} // namespace platform
