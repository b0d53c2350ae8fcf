#include "platform/host/WebPage.h"

#include "core/logging/Logger.h"

#include <SDL.h>

namespace platform {

void OpenWebPage(const std::string& address) {
    const bool isPage = address.starts_with("https://") || address.starts_with("http://");
    if (!isPage || SDL_OpenURL(address.c_str()) != 0) {
        core::Logger::LogError("Cannot open the web page {0}", address);
    }
}

} // namespace platform
