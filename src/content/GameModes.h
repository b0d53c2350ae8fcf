#pragma once

#include "match/GameModesConfig.h"

namespace content {

/// How long each mode lasts, for how many, and what wins it.
match::GameModesConfig GameModes();

} // namespace content
