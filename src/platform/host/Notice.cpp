#include "platform/host/Notice.h"

#include "core/runtime/ShutdownSignals.h"

#include <SDL.h>

namespace platform {

void ShowNotice(const std::string& text) {
    core::ResetShutdownSignals();
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Fracas", text.c_str(), nullptr);
}

} // namespace platform
