#include "platform/host/Notice.h"

#include <SDL.h>

namespace platform {

void ShowNotice(const std::string& text) {
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Fracas", text.c_str(), nullptr);
}

} // namespace platform
