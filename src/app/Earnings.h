#pragma once

#include "core/container/Container.h"

#include <string>

namespace app {

/// What the match has earned its player, as a line; empty when it isn't over, or nobody has played.
std::string EarningsText(core::Container& match);

} // namespace app
