#include "platform/host/Clipboard.h"

#include <SDL.h>

namespace platform {

void CopyToClipboard(const std::string& text) {
    if (SDL_WasInit(SDL_INIT_VIDEO)) {
        SDL_SetClipboardText(text.c_str());
    }
}

std::string ClipboardText() {
    char* const copied = SDL_WasInit(SDL_INIT_VIDEO) ? SDL_GetClipboardText() : nullptr;
    std::string text = copied ? copied : "";
    SDL_free(copied);
    return text;
}

} // namespace platform
