#pragma once

#include "core/container/Container.h"

#include <cstdint>

namespace app {

/// Lets a clumsy bot play a match without the application as a person of team Bravo would who has won so many before,
/// with the company and the help that this brings.
void AddBeginner(core::Container& match, int32_t wins);

} // namespace app
