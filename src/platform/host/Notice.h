#pragma once

#include <string>

namespace platform {

/// Shows a message in a separate desktop window, for when the game has no window. Returns when the player closes it, or
/// immediately if there is no desktop. Shutdown signals end the program even while the message is open.
void ShowNotice(const std::string& text);

} // namespace platform
