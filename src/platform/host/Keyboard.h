#pragma once

#include "platform/input/Input.h"

#include <string>

namespace platform {

/// Returns the character on a letter key, A to Z, in the player's current keyboard layout. Without a window, and for
/// layouts in other scripts, returns the letter of an American keyboard, which such keyboards also show.
std::string CharacterOn(Key key);

} // namespace platform
