#pragma once

#include <string>

namespace platform {

/// Hands a text to whatever program it is pasted into. Nothing happens where there is no window.
void CopyToClipboard(const std::string& text);

} // namespace platform
