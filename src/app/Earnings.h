#pragma once

#include "core/container/Container.h"

#include <string>

namespace app {

/// Lets the first player of a match without the application earn what a person would, for a store that ends with it.
void AddEarningPlayer(core::Container& match);
/// What the match has earned its player, as a line; empty when it isn't over, or nobody has played.
std::string EarningsText(core::Container& match);

} // namespace app
