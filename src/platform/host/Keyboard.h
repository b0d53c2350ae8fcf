#pragma once

#include "platform/input/Input.h"

#include <string>

namespace platform {

/// What stands on a key for letters, A to Z, on the keyboard that the player has chosen now. Without a window, and
/// where the letters are no Latin ones, which such keyboards have besides, it is an American one.
std::string LetterOn(Key key);

} // namespace platform
