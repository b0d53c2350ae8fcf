#pragma once

#include <string>

namespace platform {

/// Copies text to the clipboard. Does nothing without a window.
void CopyToClipboard(const std::string& text);

} // namespace platform
