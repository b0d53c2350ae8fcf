#pragma once

#include <string>

namespace platform {

/// Copies text to the clipboard. Does nothing without a window.
void CopyToClipboard(const std::string& text);
/// Returns the text in the clipboard, or an empty string without a window.
std::string ClipboardText();

} // namespace platform
