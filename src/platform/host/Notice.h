#pragma once

#include <string>

namespace platform {

/// Tells something in a small window of the desktop's own, where the game has none. Returns when that is closed, and at
/// once where there is no desktop. Whatever asks the program to end ends it there, too.
void ShowNotice(const std::string& text);

} // namespace platform
