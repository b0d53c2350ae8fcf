#pragma once

#include "app/handling/Range.h"

namespace app {

/// Prints whether shots land where the player aims, and whether reloading works in the middle of a fight.
void PrintShooting(Range& range);

} // namespace app
