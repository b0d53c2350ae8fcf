#pragma once

#include "match/GameModesConfig.h"
#include "match/modes/BattleRoyale.h"

namespace content {

/// How long each mode lasts, for how many, and what wins it.
match::GameModesConfig GameModes();
/// The way in, and what it pays.
match::ConfigsSetting BattleRoyale();

} // namespace content
