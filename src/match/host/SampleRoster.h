#pragma once

#include "core/container/Container.h"

namespace match {

/// Lets full teams of the chosen mode join a match that is not built yet and has no roster of a player's own. With a
/// local player the first one is led by the device's input; all others are bots.
void AddSamplePlayers(core::Container& match, bool hasLocalPlayer);

} // namespace match
