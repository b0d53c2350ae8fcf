#pragma once

#include <string>

namespace platform {

/// Shows a page of the web in the player's own browser. What is no such page is logged.
void OpenWebPage(const std::string& address);

} // namespace platform
