#pragma once

#include "core/container/Container.h"

namespace match {

/// Adds full teams to a match that hasn't been built yet and has no roster of its own. With a local player, the first
/// player is controlled by this device; all others are bots.
void AddSamplePlayers(core::Container& match, bool hasLocalPlayer);

} // namespace match
