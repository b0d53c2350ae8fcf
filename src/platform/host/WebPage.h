#pragma once

#include <string>

namespace platform {

/// Opens a web page in the player's browser. Logs an error if that fails or the address isn't a web page.
void OpenWebPage(const std::string& address);

} // namespace platform
