#pragma once

#include "platform/input/Input.h"

#include <string>

namespace platform {

/// Returns the character on a letter key, A to Z, in the player's current keyboard layout. Returns the letter of the US
/// layout if there is no window, or if the current layout isn't Latin: such keyboards usually show the US letters too.
std::string CharacterOn(Key key);

} // namespace platform
