#pragma once

#include "core/container/Container.h"

namespace app {

/// Lets the person at the device play like one of the bots, from now on and for all lives, so that there is something
/// to see and to hear.
void LeadByItself(core::Container& match);

} // namespace app
