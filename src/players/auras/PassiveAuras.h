#pragma once

#include "players/auras/IAuraApplicator.h"

namespace players {

/// The aura of a passive ability; null when the ability has none.
const AuraType* FindPassiveAura(const inventory::AbilityId& ability);

} // namespace players
